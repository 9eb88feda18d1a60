#pragma once

// Stickers for chat and battle: a burst in one colour, a face, and lettering that can be read at a glance.
// They are listed in content/pictures/stickers.txt, a line each: name, fighter, expression, colour, words.

#include <vector>

#include "tools/art/Fighter.h"

namespace art {

struct Sticker {
  std::string name, fighter;
  Expression expression = Expression::Plain;
  Colour colour;
  std::string words;
};

// Throws std::invalid_argument with the line of a fault.
std::vector<Sticker> ReadStickers(std::string_view text);
// 450 × 400.
Drawing DrawSticker(const Sticker& sticker, const FighterLook& look);

}
