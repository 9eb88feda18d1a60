#pragma once

// Which pictures the game loads by which name. Names follow from the tables: a card's imageId is the name of
// its picture, and the fighter in the row says who is on it.

#include <filesystem>
#include <string>
#include <vector>

#include "tools/art/Gallery.h"
#include "tools/pack/World.h"

namespace pack {

struct NamedPicture {
  std::string name;
  // As the gallery calls it, with the colours and words to replace.
  std::string picture;
  art::Palette palette{};
  std::string words{};
  // Pixels for each unit of the drawing.
  double scale = 1;
};

// Pictures that are loaded together.
struct PictureSet {
  std::string name;
  std::vector<NamedPicture> pictures;
};

// What the program itself brings along: signs, plates, effects, and the places of title and home. Sprites are
// called plate-main, icon-home, effect-glow, item-coin, tile-over-short.
std::vector<PictureSet> BuiltInPictures(const art::Gallery& gallery);
// What is downloaded, set by set, under the names by which the loaders ask. Adds rows whose picture doesn't
// exist to `problems`.
std::vector<PictureSet> WorldPictures(const World& world, const art::Gallery& gallery, Problems& problems);

}
