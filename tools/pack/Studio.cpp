#include "tools/pack/Studio.h"

#include <algorithm>
#include <set>

#include <fmt/format.h>

#include "base/Home.h"
#include "tools/pack/Pages.h"

namespace pack {

namespace fs = std::filesystem;

namespace {

// Of all files with that ending below the folder, in an order that every clone shares.
std::string FingerprintOf(const fs::path& folder, std::string_view ending) {
  std::set<fs::path> files;
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.path().extension() == ending) files.insert(entry.path());
  }
  std::string texts;
  for (auto& file : files) texts += base::ReadFile(file);
  return Fingerprint(texts);
}

}

Studio::Studio(const fs::path& folder)
    : folder_(folder), gallery_(std::make_shared<art::Gallery>(folder)),
      people_(FingerprintOf(folder, ".txt")), beasts_(FingerprintOf(folder / "beasts", ".svg")) {}

std::string Studio::SourceOf(const std::string& picture) const {
  if (auto file = folder_ / (picture + ".svg"); fs::exists(file)) {
    auto text = base::ReadFile(file);
    bool showsSomebody = text.find("<who ") != text.npos;
    return Fingerprint(text) + (showsSomebody ? people_ + beasts_ : "");
  }
  fs::path path = picture;
  if (path.parent_path() == "scenes") {
    std::string layers;
    for (auto& layer : gallery_->List("places")) {
      if (layer.starts_with("places/" + path.filename().string())) layers += SourceOf(layer);
    }
    return layers;
  }
  bool mayShowBeast =
      picture.starts_with("beasts/") || picture.starts_with("banners/") || picture.starts_with("posters/");
  return mayShowBeast ? people_ + beasts_ : people_;
}

Job Studio::Draw(const PictureSet& set, const std::string& page) const {
  std::string sources = PackerFingerprint() + page;
  for (auto& [name, picture, palette, words, scale] : set.pictures) {
    sources += fmt::format("\n{} {} {} {}", name, picture, words, scale);
    for (auto& [colour, value] : palette) sources += fmt::format(" {}={}", colour, value);
    sources += SourceOf(picture);
  }
  return {Fingerprint(sources), [set, page, gallery = gallery_] {
            std::vector<SpritePicture> sprites;
            for (auto& [name, picture, palette, words, scale] : set.pictures) {
              auto drawing = gallery->Draw(picture, palette, words);
              SpritePicture sprite{name, art::Rasterise(drawing, scale)};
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
