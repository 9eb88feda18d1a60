#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Image.h"
#include "tools/pack/Cache.h"

namespace pack {

struct SpritePicture {
  std::string name;
  art::Image image;
  // Left, top, right and bottom: what never stretches of a nine-sliced picture, and what lies outside the
  // plate that one sees.
  std::array<int, 4> border{}, margin{};
};

// Puts sprites that are drawn together onto as few pages as they need: NAME-1.png and so on, with the index
// NAME.sprites that tells where each lies.
PackedFiles MakePages(std::string_view name, std::vector<SpritePicture> sprites);

}
