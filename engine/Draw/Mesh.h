#pragma once

// What is drawn is made of triangles, three vertices each; a quad is two of them, six vertices. There are no
// indices, so an effect can move, copy or drop quads in a plain list.

#include <cstdint>
#include <vector>

#include "engine/Core/Vectors.h"

namespace engine {

// A colour in four bytes, not multiplied.
struct Colour32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  constexpr Colour32() = default;
  constexpr Colour32(uint8_t r, uint8_t g, uint8_t b, uint8_t a) : r(r), g(g), b(b), a(a) {}
  constexpr Colour32(Colour c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
  constexpr operator Colour() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
  constexpr bool operator==(const Colour32&) const = default;

private:
  static constexpr uint8_t Byte(float value) {
    return value <= 0 ? 0 : value >= 1 ? 255 : uint8_t(value * 255 + 0.5f);
  }
};

struct Vertex {
  Vec3 position{0, 0, 0};
  Vec2 uv{0, 0};
  Colour32 colour;
};

class Mesh {
public:
  const std::vector<Vertex>& Vertices() const { return vertices_; }
  // For a change now; ask again for the next one, since drawing keeps what has not been asked for.
  std::vector<Vertex>& Edit();
  void Clear();
  // The same number means the same content, in any mesh.
  uint64_t Stamp() const { return stamp_; }

  // Lower left, upper left, upper right, upper right, lower right, lower left.
  void AddQuad(Rect place, Rect uv, Colour32 colour = {});
  // Corners in the order lower left, upper left, upper right, lower right.
  void AddQuad(const Vertex& lowerLeft, const Vertex& upperLeft, const Vertex& upperRight,
               const Vertex& lowerRight);

  // The extent of all vertices and of their texture coordinates.
  struct Extent {
    Vec3 low{0, 0, 0}, high{0, 0, 0};
    Rect uv;
  };
  const Extent& Bounds() const;

  // Set for texts: so many pixels of the screen a unit were the letters made for. Drawn at that size they are
  // moved to whole pixels, which keeps them sharp.
  float pixelsPerUnit = 0;
  // Set for sliced pictures: how many of the texture's pixels a unit shows at the corners. The stretched
  // parts between them are then taken from the same smaller copy and join without a seam.
  float texelsPerUnit = 0;

private:
  std::vector<Vertex> vertices_;
  uint64_t stamp_ = 0;
  mutable Extent extent_;
  mutable uint64_t measured_ = 0;
};

}
