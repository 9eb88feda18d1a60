#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

// A picture in memory: red, green, blue, alpha, a byte each and not multiplied; the top row comes first. May
// be read and written on any thread.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> data;

  static Pixels Plain(int width, int height, uint32_t rgba);
  // Throws std::runtime_error that begins with `name` when the bytes are no PNG or the picture is
  // unreasonably large.
  static Pixels FromPng(std::span<const uint8_t> png, std::string_view name);
  std::vector<uint8_t> ToPng() const;

  // Red in the highest byte, alpha in the lowest; 0 outside.
  uint32_t At(int x, int y) const;
};

}
