// Other players write the texts that are laid out here.

#include "engine/Draw/TextLayout.h"

// fontconfig keeps its patterns by offsets, which the leak check doesn't follow.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size) {
  // The first byte decides how narrow the lines are.
  if (size < 1 || size > 400) return 0;
  std::string_view text(reinterpret_cast<const char*>(data + 1), size - 1);
  engine::TextLayout layout(text, {.size = 20, .outline = 0.2f}, float(data[0]));
  engine::Mesh mesh;
  layout.Fill(mesh, {{0, 0}, {300, 100}});
  uint32_t last = 0;
  for (auto& line : layout.Lines()) {
    if (line.first < last || line.first > layout.Characters().size()) __builtin_trap();
    last = line.first;
  }
  return 0;
}
