#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/Draw/Font.h"
#include "engine/Draw/Texture.h"

namespace engine {

// Which picture of which letter; sizes in quarters of a pixel.
struct GlyphKey {
  uint32_t glyph;
  uint16_t weight, size, line;

  bool operator==(const GlyphKey&) const = default;
};

}

template <> struct std::hash<engine::GlyphKey> {
  std::size_t operator()(const engine::GlyphKey& key) const {
    uint64_t bits =
        uint64_t(key.glyph) << 44 ^ uint64_t(key.weight) << 32 ^ uint64_t(key.size) << 16 ^ key.line;
    return std::size_t((bits ^ bits >> 29) * 0x9E3779B97F4A7C15ull >> 16);
  }
};

namespace engine {

// A texture that fills with letters, row by row. The red channel holds the letter, the green one the letter
// with its ink line.
class GlyphPage final : public Texture {
public:
  // Holds the letters of a usual screen, some 1,500 of them, at 8 MB.
  static constexpr int Side = 2048;
  // A letter in colour takes two texels a pixel, from an even column on: red and green, then blue and alpha.
  // The shader knows it by a `u` that is this much too large.
  static constexpr float Coloured = 2;

  GlyphPage();

  unsigned Name() override;
  bool HoldsGlyphs() const override { return true; }

  std::unordered_map<GlyphKey, Glyph> glyphs;
  // Room for a picture of that size, one pixel free around it; null when the page is full.
  struct Room {
    int x, y;
    uint8_t* pixels;
  };
  static constexpr int Stride = Side * 2;
  Room Take(int width, int height);

private:
  std::vector<uint8_t> letters_;
  // The row being filled: its lower edge, its height, and where its next letter goes.
  int rowY_ = 0, rowHeight_ = 0, nextX_ = 0;
  // The lines that the card doesn't have yet.
  int changedLow_ = 0, changedHigh_ = 0;
};

}
