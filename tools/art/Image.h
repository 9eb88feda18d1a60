#pragma once

// Pixels of a drawn picture. Drawing is safe on any number of threads at once; packing a whole world from
// nothing depends on that.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Brush.h"

namespace art {

struct Image {
  int width = 0, height = 0;
  // Red, green, blue and alpha of each pixel, rows from the top; colours are not multiplied by alpha.
  // Transparent pixels next to the picture carry its colour, so that it has no dark seam when it is scaled.
  std::vector<uint8_t> pixels;
  // Where the picture lies in the canvas that it was cut from.
  int left = 0, top = 0;

  bool IsEmpty() const { return width == 0 || height == 0; }
};

// Draws an SVG document at this size. Throws std::runtime_error for a text that is no SVG.
Image Rasterise(std::string_view svg, int width, int height);
Image Rasterise(const Drawing& drawing, double scale = 1);

// Draws a part without a canvas of its own: as many pixels as it covers, with `left` and `top` counted from 0
// 0.
Image RasteriseTight(std::string_view drawing, double scale);

// Cuts away the empty rows and columns around the picture. Of an empty picture nothing is left.
Image Trim(const Image& image);

std::string EncodePng(const Image& image);

}
