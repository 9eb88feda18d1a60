/*
 * Makes pictures in memory, plain or from PNG, and writes them as PNG through libpng's simplified
 * interface. Rows follow each other without gaps, so a pixel begins at (y * width + x) * 4.
 * Failures of libpng end as std::runtime_error.
 */
#include "engine/Draw/Pixels.h"

#include <cstring>
#include <stdexcept>
#include <string>

#include <png.h>

namespace engine {

namespace {

// The largest side that every graphics card takes.
constexpr uint32_t LargestSide = 8192;

}

Pixels Pixels::Plain(int width, int height, uint32_t rgba) {
  Pixels pixels{width, height, {}};
  pixels.data.resize(std::size_t(width) * height * 4);
  // The highest byte comes first: the shift goes 24, 16, 8, 0 within a pixel, so 0x11223344 is
  // stored as 11 22 33 44.
  for (std::size_t i = 0; i < pixels.data.size(); ++i) pixels.data[i] = uint8_t(rgba >> (24 - i % 4 * 8));
  return pixels;
}

Pixels Pixels::FromPng(std::span<const uint8_t> png, std::string_view name) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  auto fail = [&](std::string_view why) {
    // Put together before the image is freed, because `why` may point into it.
    std::string message = std::string(name) + ": " + std::string(why);
    png_image_free(&image);
    throw std::runtime_error(message);
  };
  if (!png_image_begin_read_from_memory(&image, png.data(), png.size())) fail(image.message);
  // Tested between header and pixels, so that no memory is taken for a picture that is refused.
  if (image.width > LargestSide || image.height > LargestSide) fail("the picture is too large");
  image.format = PNG_FORMAT_RGBA;
  Pixels pixels{int(image.width), int(image.height), {}};
  pixels.data.resize(PNG_IMAGE_SIZE(image));
  if (!png_image_finish_read(&image, nullptr, pixels.data.data(), 0, nullptr)) fail(image.message);
  return pixels;
}

std::vector<uint8_t> Pixels::ToPng() const {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(width);
  image.height = png_uint_32(height);
  image.format = PNG_FORMAT_RGBA;
  // Pictures of the screen are written while somebody waits for them; a little larger is fine.
  image.flags = PNG_IMAGE_FLAG_FAST;
  std::vector<uint8_t> png(PNG_IMAGE_PNG_SIZE_MAX(image));
  // Goes in as the room in the buffer and comes back as the bytes written.
  png_alloc_size_t size = png.size();
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, data.data(), 0, nullptr)) {
    throw std::runtime_error(std::string("The picture can't be written: ") + image.message);
  }
  png.resize(size);
  return png;
}

uint32_t Pixels::At(int x, int y) const {
  if (x < 0 || y < 0 || x >= width || y >= height) return 0;
  const uint8_t* p = &data[(std::size_t(y) * width + x) * 4];
  return uint32_t(p[0]) << 24 | uint32_t(p[1]) << 16 | uint32_t(p[2]) << 8 | p[3];
}

}
