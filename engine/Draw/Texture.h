#pragma once

// Pictures as the graphics card sees them. A texture can be made on any thread: it keeps its pixels until the
// first picture that needs them is drawn, which hands them to the card and forgets them here. It may also end
// on any thread.
//
// Texture coordinates run from 0, 0 at the lower left to 1, 1 at the upper right, whatever the texture came
// from.

#include <cstdint>
#include <memory>
#include <vector>

#include "base/Enum.h"
#include "engine/Core/Vectors.h"
#include "engine/Draw/Pixels.h"

namespace engine {

ENUM(TextureFilter, Smooth, Point)
ENUM(TextureWrap, Clamp, Repeat)

class Texture {
public:
  explicit Texture(const Pixels& pixels, TextureFilter filter = TextureFilter::Smooth,
                   TextureWrap wrap = TextureWrap::Clamp);
  virtual ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return width_; }
  int Height() const { return height_; }
  // One white pixel, for what has only a colour.
  static const std::shared_ptr<Texture>& White();

  // For the renderer, on the main thread: the card's name of the texture, brought up to date.
  virtual unsigned Name();
  // Whether it can be drawn without waiting for a worker.
  virtual bool IsDecoded() const { return true; }
  // Coverage of letters instead of colours.
  virtual bool HoldsGlyphs() const { return false; }

protected:
  Texture(int width, int height) : width_(width), height_(height) {}

  int width_, height_;
  unsigned name_ = 0;

private:
  // Multiplied by alpha, the bottom row first.
  std::vector<uint8_t> pixels_;
  TextureFilter filter_ = TextureFilter::Smooth;
  TextureWrap wrap_ = TextureWrap::Clamp;
};

}
