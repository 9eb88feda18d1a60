#pragma once

#include <memory>
#include <string>

#include "engine/Draw/Texture.h"

namespace engine {

// Pixels from each edge of a sprite; between them it stretches.
struct Border {
  float left = 0, top = 0, right = 0, bottom = 0;

  bool IsEmpty() const { return left <= 0 && top <= 0 && right <= 0 && bottom <= 0; }
};

// A rectangle of a texture. It is counted in pixels from the texture's upper left corner, as drawing tools
// and packers do; the pivot is a fraction of the size from the lower left, as everywhere on screen.
struct Sprite {
  std::string name;
  std::shared_ptr<Texture> texture;
  float x = 0, y = 0, width = 0, height = 0;
  Border border;
  // What reaches over the frame of an element that shows the sprite: ink line, drop edge.
  Border margin;
  Vec2 pivot{0.5f, 0.5f};

  static std::shared_ptr<Sprite> Whole(std::string name, std::shared_ptr<Texture> texture);

  Vec2 Size() const { return {width, height}; }
  // Without its margin.
  Vec2 BodySize() const { return Size() - Vec2(margin.left + margin.right, margin.top + margin.bottom); }
  // Texture coordinates.
  Rect Uv() const;
  // Whether it can be drawn without waiting for its texture.
  bool IsDecoded() const { return !texture || texture->IsDecoded(); }
};

}
