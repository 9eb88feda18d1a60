#include "core/Tools/Extentions.h"

#include <fmt/format.h>

#include "base/Home.h"

namespace Vorn {

std::string Extentions::ToRGB(float red, float green, float blue) {
  auto part = [](float value) { return uint8_t(int(value * 255)); };
  return fmt::format("#{:02X}{:02X}{:02X}", part(red), part(green), part(blue));
}

base::List<uint8_t> Extentions::ReadFileToArray(const std::filesystem::path& file) {
  if (!std::filesystem::is_regular_file(file)) return nullptr;
  auto text = base::ReadFile(file);
  return {text.begin(), text.end()};
}

// Whether a file may be deleted is the folder's affair here, not its own.
void Extentions::HyperDelete(const std::filesystem::path& file) {
  if (!std::filesystem::is_directory(file)) std::filesystem::remove(file);
}

}
