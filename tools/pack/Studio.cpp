#include "tools/pack/Studio.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Home.h"
#include "tools/pack/Pages.h"

namespace pack {

namespace fs = std::filesystem;

Studio::Studio(const fs::path& folder) : folder_(folder), gallery_(std::make_shared<art::Gallery>(folder)) {
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.path().extension() == ".txt") people_ += base::ReadFile(entry.path());
  }
}

std::string Studio::SourceOf(const std::string& picture) const {
  auto text = folder_ / (picture + ".svg");
  return fs::exists(text) ? base::ReadFile(text) : people_;
}

Job Studio::Draw(const PictureSet& set, const std::string& page) const {
  std::string sources = PackerFingerprint() + page;
  for (auto& [name, picture, palette] : set.pictures) {
    sources += fmt::format("\n{} {}", name, picture);
    for (auto& [colour, value] : palette) sources += fmt::format(" {}={}", colour, value);
    sources += SourceOf(picture);
  }
  return {Fingerprint(sources), [set, page, gallery = gallery_] {
            std::vector<SpritePicture> sprites;
            for (auto& [name, picture, palette] : set.pictures) {
              auto drawing = gallery->Draw(picture, palette);
              SpritePicture sprite{name, art::Rasterise(drawing)};
              std::copy(std::begin(drawing.borders), std::end(drawing.borders), sprite.border.begin());
              std::copy(std::begin(drawing.margins), std::end(drawing.margins), sprite.margin.begin());
              sprites.push_back(std::move(sprite));
            }
            if (sprites.size() > 1 || sprites[0].border != std::array<int, 4>{})
              return MakePages(page, std::move(sprites));
            return PackedFiles{{sprites[0].name + ".png", art::EncodePng(sprites[0].image)}};
          }};
}

}
