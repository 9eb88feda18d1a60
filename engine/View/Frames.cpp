/*
 * Projects a frame, given in its object's own units, into a picture, and surrounds, shrinks or
 * cuts the rectangles that come of it.
 */
#include "engine/View/Frames.h"

namespace engine {

// The corners go round the frame in order; Contains in ScreenMap.cpp walks the sides from one to
// the next.
Corners OnScreen(const View& view, const Object& object, Rect frame) {
  auto at = [&](float x, float y) { return Vec2(view.ToScreen(object.ToWorld({x, y, 0}))); };
  return {at(frame.low.x, frame.low.y), at(frame.low.x, frame.high.y), at(frame.high.x, frame.high.y),
          at(frame.high.x, frame.low.y)};
}

Rect InPicture(const View& view, const Object& object, Rect frame) {
  Mat4 matrix = view.matrix * object.LocalToWorld();
  auto at = [&](float x, float y) {
    Vec4 clip = matrix[0] * x + matrix[1] * y + matrix[3];
    return Vec2(clip) / (clip.w == 0 ? 1e-6f : clip.w);
  };
  auto [low, high] = frame;
  return Around({at(low.x, low.y), at(low.x, high.y), at(high.x, high.y), at(high.x, low.y)});
}

Rect Around(const Corners& corners) {
  Rect around{corners[0], corners[0]};
  for (Vec2 corner : corners) around = {glm::min(around.low, corner), glm::max(around.high, corner)};
  return around;
}

Rect Inside(Rect frame, Vec4 inset) {
  // x is taken from the left, y from the top, z from the right, w from the bottom.
  return {{frame.low.x + inset.x, frame.low.y + inset.w}, {frame.high.x - inset.z, frame.high.y - inset.y}};
}

Rect Common(Rect a, Rect b) {
  Vec2 low = glm::max(a.low, b.low);
  // Rectangles that don't meet give an empty one, not one turned inside out: 0 to 2 and 5 to 6
  // give 5 to 5.
  return {low, glm::max(low, glm::min(a.high, b.high))};
}

bool IsEmpty(Rect rect) { return rect.low.x >= rect.high.x || rect.low.y >= rect.high.y; }

}
