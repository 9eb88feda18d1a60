/*
 * Turns SVG text into RGBA pixels with librsvg and cairo, and pixels into PNG bytes with libpng.
 * Open parses the text, Render draws it on a cairo surface, and the rows then pass through
 * Separate and Bleed. RasteriseTight first asks librsvg how far the ink reaches, sends only that
 * area down the same path and trims what is left over. Calls share no state, since each makes its
 * own handle, surface and context.
 */
#include "tools/art/Image.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <png.h>

namespace art {

namespace {

template <auto Free> struct Deleter {
  void operator()(auto* object) const { Free(object); }
};
template <class T, auto Free> using Owned = std::unique_ptr<T, Deleter<Free>>;

// The renderer hands out colours multiplied by alpha, in the machine's byte order.
void Separate(const uint32_t* row, int width, uint8_t* out) {
  for (int x = 0; x < width; ++x, out += 4) {
    uint32_t pixel = row[x], alpha = pixel >> 24;
    out[3] = uint8_t(alpha);
    // At alpha 0 the loop doesn't run: nothing is divided by zero, and the colours keep the zeros
    // of the new buffer.
    for (int channel = 0; channel < 3 && alpha; ++channel) {
      uint32_t value = pixel >> (16 - channel * 8) & 255;
      // Half of alpha is added to round to the nearest: red 64 at alpha 128 gives (16320 + 64) /
      // 128 = 128. The limit keeps a value above its alpha from wrapping round in eight bits.
      out[channel] = uint8_t(std::min(255u, (value * 255 + alpha / 2) / alpha));
    }
  }
}

// Gives each empty pixel beside the picture the colour of a neighbour.
void Bleed(Image& image) {
  auto at = [&](int x, int y) { return &image.pixels[(size_t(y) * image.width + x) * 4]; };
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      uint8_t* pixel = at(x, y);
      // Only pixels of alpha 0 are written and only the others are read, and alpha itself stays 0.
      // So the work can be done in place, and no colour travels further than one pixel.
      if (pixel[3]) continue;
      const std::pair<int, int> around[] = {{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}};
      for (auto [u, v] : around) {
        if (u < 0 || v < 0 || u >= image.width || v >= image.height || !at(u, v)[3]) continue;
        std::copy_n(at(u, v), 3, pixel);
        break;
      }
    }
  }
}

using Handle = Owned<RsvgHandle, g_object_unref>;

// Throws what the renderer says when it failed.
void Check(bool isDone, GError* error) {
  if (isDone) return;
  // The message belongs to the error, so it is copied before the error is freed.
  std::string text = error ? error->message : "the picture can't be drawn";
  g_clear_error(&error);
  throw std::runtime_error(text);
}

// The stream borrows the text and doesn't copy it. Loading is synchronous, so the text has to last
// only until this returns.
Handle Open(std::string_view svg) {
  GError* error = nullptr;
  Owned<GInputStream, g_object_unref> stream(
      g_memory_input_stream_new_from_data(svg.data(), gssize(svg.size()), nullptr));
  // A whole city in one text is larger than the reader allows by itself.
  Handle handle(
      rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
  Check(handle != nullptr, error);
  return handle;
}

// The part of the viewport that lies in width × height pixels from 0 0.
Image Render(const Handle& handle, const RsvgRectangle& viewport, int width, int height) {
  Owned<cairo_surface_t, cairo_surface_destroy> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
  Owned<cairo_t, cairo_destroy> context(cairo_create(surface.get()));
  GError* error = nullptr;
  Check(rsvg_handle_render_document(handle.get(), context.get(), &viewport, &error), error);
  // Cairo keeps its first failure in the context, also that of a surface which couldn't be made,
  // so this one test comes before the pixels are touched.
  Check(cairo_status(context.get()) == CAIRO_STATUS_SUCCESS, nullptr);

  // Cairo may hold back drawing until it is flushed, and the pixels are read directly below.
  cairo_surface_flush(surface.get());
  Image image{.width = width, .height = height, .pixels = std::vector<uint8_t>(size_t(width) * height * 4)};
  const uint8_t* data = cairo_image_surface_get_data(surface.get());
  // Rows on the surface may be padded, so they are found by stride; the rows of the Image are
  // packed.
  int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < height; ++y) {
    Separate(reinterpret_cast<const uint32_t*>(data + size_t(y) * stride), width,
             &image.pixels[size_t(y) * width * 4]);
  }
  Bleed(image);
  return image;
}

}

Image Rasterise(std::string_view svg, int width, int height) {
  if (width <= 0 || height <= 0)
    throw std::runtime_error(fmt::format("no picture is {} × {}", width, height));
  return Render(Open(svg), {0, 0, double(width), double(height)}, width, height);
}

Image RasteriseTight(std::string_view drawing, double scale) {
  // Nothing that belongs to a figure reaches further from its joint.
  const int reach = int(std::ceil(1500 * scale));
  std::string scaled = Scale(drawing, scale, scale);
  // The renderer measures in the document's own units, so these must be pixels.
  Handle whole = Open(Frame(-reach, -reach, 2 * reach, 2 * reach, scaled).svg);
  RsvgRectangle viewport{0, 0, 2. * reach, 2. * reach}, ink, box;
  GError* error = nullptr;
  Check(rsvg_handle_get_geometry_for_layer(whole.get(), nullptr, &viewport, &ink, &box, &error), error);
  // The ink is measured from the canvas corner, the result from the joint, hence the reach taken
  // off. With reach 750, ink from 700.4 that is 20.2 wide gives left -51 and width 24, which is
  // 699 to 723 on the canvas and leaves a margin on both sides.
  int left = int(std::floor(ink.x)) - 1 - reach, top = int(std::floor(ink.y)) - 1 - reach;
  int width = int(std::ceil(ink.width)) + 3, height = int(std::ceil(ink.height)) + 3;
  // Each group with a clip of its own costs as much as a picture of the document's size, so that is kept
  // small.
  Image image = Rasterise(Frame(left, top, width, height, scaled).svg, width, height);
  // Trim adds its own cut to these, so they must be set first.
  image.left = left, image.top = top;
  return Trim(image);
}

Image Rasterise(const Drawing& drawing, double scale) {
  return Rasterise(drawing.svg, int(std::lround(drawing.width * scale)),
                   int(std::lround(drawing.height * scale)));
}

Image Trim(const Image& image) {
  // The box starts inside out, and right and bottom lie one past the last pixel. Only alpha
  // counts, so right is still 0 at the end just when the whole picture is transparent.
  int left = image.width, top = image.height, right = 0, bottom = 0;
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      if (!image.pixels[(size_t(y) * image.width + x) * 4 + 3]) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  }
  if (right == 0) return {};
  Image cut{.width = right - left,
            .height = bottom - top,
            .pixels = {},
            .left = image.left + left,
            .top = image.top + top};
  cut.pixels.reserve(size_t(cut.width) * cut.height * 4);
  for (int y = top; y < bottom; ++y) {
    auto row = image.pixels.begin() + (ptrdiff_t(y) * image.width + left) * 4;
    cut.pixels.insert(cut.pixels.end(), row, row + cut.width * 4);
  }
  return cut;
}

std::string EncodePng(const Image& image) {
  png_image header{.version = PNG_IMAGE_VERSION,
                   .width = png_uint_32(image.width),
                   .height = png_uint_32(image.height),
                   .format = PNG_FORMAT_RGBA,
                   .flags = PNG_IMAGE_FLAG_FAST};
  // This is an upper bound. The writer replaces size with the bytes it really used, and the string
  // is cut to that.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
  std::string bytes(size, 0);
  if (!png_image_write_to_memory(&header, bytes.data(), &size, 0, image.pixels.data(), 0, nullptr)) {
    throw std::runtime_error(header.message);
  }
  bytes.resize(size);
  return bytes;
}

}
