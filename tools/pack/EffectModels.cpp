#include "tools/pack/EffectModels.h"

#include <sstream>

#include <fmt/format.h>

#include "base/Home.h"

namespace pack {

namespace {

// The loader puts the name right behind this, without a slash.
constexpr std::string_view Folder = "Effect/Prefabs";
// Effects are measured in pixels of the screen, where a zone is 192 wide.
constexpr double Scale = 1. / 192;

struct Variant {
  std::string_view ending, colour;
};
// By itself, struck by a weapon, struck by force.
constexpr Variant Variants[] = {{"", "beyond"}, {"_PA", "beyond"}, {"_UA", "#B46AFF"}};

}

Job EffectModels(const std::filesystem::path& effects) {
  PackedFiles files;
  std::string sources = PackerFingerprint();
  std::istringstream lines(base::ReadFile(effects));
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with('@')) continue;
    auto name = line.substr(1, line.find(' ') - 1);
    sources += line;
    for (auto [ending, colour] : Variants) {
      files.push_back(
          {fmt::format("{}{}{}.txt", Folder, name, ending),
           fmt::format("{0}{1}\n  + Effect name={0} colour={2} scale={3:.5f} atEnd=Destroy order=1\n", name,
                       ending, colour, Scale)});
    }
  }
  return {Fingerprint(sources), [files] { return files; }};
}

}
