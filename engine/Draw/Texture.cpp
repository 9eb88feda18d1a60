#include "engine/Draw/Texture.h"

#include <algorithm>

#include "engine/Draw/GraphicsCard.h"

namespace engine {

namespace {

// Colours are multiplied by alpha once, here, so that neither smoothing nor smaller copies draw dark seams
// along edges.
std::vector<uint8_t> Prepare(const Pixels& pixels) {
  std::vector<uint8_t> rows(pixels.data.size());
  std::size_t stride = std::size_t(pixels.width) * 4;
  for (int y = 0; y < pixels.height; ++y) {
    const uint8_t* from = &pixels.data[y * stride];
    uint8_t* to = &rows[(pixels.height - 1 - y) * stride];
    for (int x = 0; x < pixels.width; ++x, from += 4, to += 4) {
      unsigned alpha = from[3];
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * alpha + 127) / 255);
      to[3] = uint8_t(alpha);
    }
  }
  return rows;
}

}

Texture::Texture(const Pixels& pixels, TextureFilter filter, TextureWrap wrap)
    : width_(pixels.width), height_(pixels.height), pixels_(Prepare(pixels)), filter_(filter), wrap_(wrap) {}

Texture::~Texture() { GraphicsCard::DropTexture(name_); }

const std::shared_ptr<Texture>& Texture::White() {
  static auto white = std::make_shared<Texture>(Pixels::Plain(1, 1, 0xFFFFFFFF));
  return white;
}

unsigned Texture::Name() {
  if (name_) return name_;
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels_.data());
  bool smooth = filter_ == TextureFilter::Smooth;
  // Icons are shown down to a third of their size. Two smaller copies serve that; more would let neighbours
  // on a crowded texture run into each other.
  int copies = smooth && std::min(width_, height_) >= 8 ? 2 : 0;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, copies);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  copies   ? GL_LINEAR_MIPMAP_LINEAR
                  : smooth ? GL_LINEAR
                           : GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
  GLint wrap = wrap_ == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  if (copies) glGenerateMipmap(GL_TEXTURE_2D);
  // Assigning {} would empty the vector and keep its memory.
  pixels_ = std::vector<uint8_t>();
  return name_;
}

}
