#include "engine/View/Painter.h"

#include <algorithm>

namespace engine {

void Painter::Add(DrawItem item) {
  item.order = order;
  item.distance = distance;
  item.clip = clip;
  item.masks = masks;
  item.maskStep = maskStep;
  if (change) {
    item.matrix = change->matrix * item.matrix;
    item.colour = change->flat > 0 ? change->colour.WithAlpha(change->colour.a * item.colour.a)
                                   : item.colour * change->colour;
    item.flat = std::max(item.flat, change->flat);
  }
  // A mask's shape counts, not how much of it is seen.
  if (maskStep == MaskStep::None) {
    item.colour.a *= alpha;
  } else {
    item.colour = {};
  }
  // Shaders may move with the time, and a material's values change without notice.
  if (item.material) isAlive = true;
  list_.Add(std::move(item));
}

}
