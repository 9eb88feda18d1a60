#pragma once

// M PLUS 1 in nine weights. What it lacks comes from Noto Sans CJK or Noto Color Emoji, which are opened when
// first needed, and what they lack from any font of the system that has it: input methods offer faces such as
// (๑•ω•๑), which borrow letters of many scripts. Letters are drawn by FreeType at exactly the size at which
// the screen shows them and kept in glyph pages: textures with the letter in one channel and the letter with
// its ink line in the other. When a page is full a new one begins; the old one lives as long as a text shows
// it.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Draw/Texture.h"

namespace engine {

class GlyphPage;

// A letter on a page; one in colour has its `uv` moved right by GlyphPage::Coloured. Sizes and places are in
// pixels, y up, from the letter's origin on the base line.
struct Glyph {
  Rect place, uv;
};

class Font {
public:
  // Weights from 100 to 900; others take the nearest. Its methods throw std::runtime_error when a font file
  // can't be read.
  static Font& Get(int weight);

  // A character of a text as it is drawn; `width` and the shift from the pen are fractions of the size. An
  // accent that melted into the letter before it is empty.
  struct Letter {
    uint32_t glyph = 0;
    bool isEmpty = true;
    float width = 0;
    Vec2 shift{0, 0};
  };
  // One letter for each character, in their order. Without ligatures, but for emoji. A backslash is drawn as
  // a yen sign, as in Japanese type. A character that no font has is drawn as a box and logged once as a
  // mistake.
  std::vector<Letter> Shape(std::u32string_view text) const;

  // The letter's picture, `size` pixels high and with an ink line that reaches `line` pixels out. False when
  // the page is full.
  bool Find(GlyphPage& page, uint32_t glyph, float size, float line, Glyph& found) const;

private:
  explicit Font(int weight) : weight_(weight) {}

  int weight_;
};

}
