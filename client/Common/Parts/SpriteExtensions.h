#pragma once

#include "engine/Draw/Mesh.h"
#include "engine/Draw/Sprite.h"

namespace Vorn {

// Where a sprite lies in its texture, and how large it is around its pivot, in pixels.
struct SpriteExtensions {
  static engine::Rect UV(const engine::Sprite& sprite) { return sprite.Uv(); }
  // The pivot lies at 0, 0.
  static engine::Rect ToPivotRect(const engine::Sprite& sprite) {
    engine::Vec2 low = -sprite.pivot * sprite.Size();
    return {low, low + sprite.Size()};
  }
  // Sprites have no outline but their rectangle.
  static engine::Rect VerticesRect(const engine::Sprite& sprite) { return ToPivotRect(sprite); }
  static engine::Mesh ToMesh(const engine::Sprite& sprite) {
    engine::Mesh mesh;
    mesh.AddQuad(VerticesRect(sprite), UV(sprite));
    return mesh;
  }
};

}
