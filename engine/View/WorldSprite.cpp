/*
 * Builds the sprite's rectangle only when it is stale and reuses it afterwards. Matrix, material
 * and colour go to the painter each time.
 */
#include "engine/View/WorldSprite.h"

#include "engine/Core/Object.h"
#include "engine/Draw/Shapes.h"
#include "engine/View/Painter.h"

namespace engine {

void WorldSprite::Changed() {
  isStale_ = true;
  Object::NoteChange();
}

void WorldSprite::Paint(Painter& painter) {
  if (!sprite) return;
  if (isStale_) {
    isStale_ = false;
    mesh_.Clear();
    // A size of 2 by 1 with the pivot (0.5, 0) gives a rectangle from (-1, 0) to (1, 1).
    Vec2 size = sprite->Size() * scale, low = -sprite->pivot * size;
    Rect place{low, low + size};
    // Mirrors about the pivot by swapping signs only: x from -1 to 3 becomes 1 to -3, so `low`
    // then lies right of `high`.
    if (flips) place = {{-place.low.x, place.low.y}, {-place.high.x, place.high.y}};
    AddSprite(mesh_, *sprite, place);
  }
  painter.Add({.mesh = &mesh_,
               .matrix = Owner().LocalToWorld(),
               .texture = sprite->texture,
               .material = material,
               .colour = colour});
}

}
