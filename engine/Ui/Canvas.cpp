/*
 * Fits the outermost canvas to the picture and converts between screen and frames. Fit derives the
 * pixels per unit from the design, then sets the canvas's frame, place, turn and scale, either in
 * screen pixels or in front of its camera. The conversions all go through Look, so they follow the
 * same camera.
 */
#include "engine/Ui/Canvas.h"
#include "engine/View/Scenery.h"

#include <cmath>

#include <glm/ext/matrix_clip_space.hpp>

namespace engine {

Canvas* Canvas::Of(const Object& object) {
  Canvas* outermost = nullptr;
  for (const Object* at = &object; at; at = at->Parent()) {
    // By role: this is asked for every placeholder of a long list, where Object::Get's casts are too slow.
    for (Component* component : at->Components()) {
      if (RolesOf(*component) & IsCanvas && !component->IsDestroyed())
        outermost = static_cast<Canvas*>(component);
    }
  }
  // The walk goes on to the root, so the last canvas found is the outermost.
  return outermost;
}

View Canvas::Look() const { return camera.Lives() ? camera->Look() : TopView(); }

View Canvas::TopView() {
  View view;
  Vec2 size = view.Pixels();
  // What is turned about may stand a screen's length out of the plane.
  view.matrix = glm::orthoLH(0.0f, size.x, 0.0f, size.y, -size.y, size.y);
  return view;
}

Vec2 Canvas::ToScreen(Vec3 world) const { return Vec2(Look().ToScreen(world)); }

Vec2 Canvas::ToLocal(Vec2 screen, const Object& frame) const {
  // The ray under the pixel, as the frame sees it, meets the frame's plane.
  View view = Look();
  bool isFlat = !camera.Lives() || camera->projection == Projection::Flat;
  float near = isFlat ? -1 : camera->nearest, far = isFlat ? 1 : camera->farthest;
  Vec3 from = frame.ToLocal(view.ToWorld(Vec3(screen, near)));
  Vec3 to = frame.ToLocal(view.ToWorld(Vec3(screen, far)));
  // The ray runs along the frame's plane, and the division below would be by zero.
  if (from.z == to.z) return Vec2(from);
  // The share of the way at which z becomes 0: from -2 to 6 it is -2 / -8 = 0.25.
  return Vec2(from + (to - from) * (from.z / (from.z - to.z)));
}

Rect Canvas::ToScreen(const Object& frame) const {
  View view = Look();
  // Starts inside out, so the first corner sets both ends.
  Rect local = frame.LocalRect(), place{Vec2(INFINITY), Vec2(-INFINITY)};
  for (Vec2 corner :
       {local.low, local.high, Vec2(local.low.x, local.high.y), Vec2(local.high.x, local.low.y)}) {
    // All four corners are needed because a turned frame may have any of them outermost.
    Vec2 at(view.ToScreen(frame.ToWorld(Vec3(corner, 0))));
    place = {glm::min(place.low, at), glm::max(place.high, at)};
  }
  return place;
}

bool Canvas::TakeChange() {
  bool isSame = camera == seenCamera_ && order == seenOrder_;
  seenCamera_ = camera, seenOrder_ = order;
  return !isSame;
}

void Canvas::Fit() {
  Object& object = Owner();
  // An inner canvas keeps the frame that its own layout gives it.
  if (Of(object) != this) return;
  View view = Look();
  Vec2 pixels = view.Pixels();
  // Without a picture size the design stands in, which keeps zero out of the logarithm and the
  // divisions.
  if (pixels.x <= 0 || pixels.y <= 0) pixels = design;
  pixelsPerUnit_ = 1;
  if (scaling == CanvasScale::Match) {
    // Mixing logarithms treats doubling and halving alike. For 2160 by 1920 pixels and a design of
    // 1080 by 1920 the rates are 1 and 0: a match of 0.5 gives about 1.41 pixels per unit, a
    // negative one gives 1.
    Vec2 rates = glm::log2(pixels / design);
    pixelsPerUnit_ = std::exp2(match < 0 ? std::min(rates.x, rates.y) : glm::mix(rates.x, rates.y, match));
  }
  Vec3 place(pixels * 0.5f, 0);
  Quat turn(1, 0, 0, 0);
  float unit = pixelsPerUnit_;
  if (camera.Lives()) {
    bool isFlat = camera->projection == Projection::Flat;
    // The height that the camera sees at this distance: 200 for a distance of 100 and a 90 degree
    // view.
    float height = isFlat ? camera->height : 2 * distance * std::tan(glm::radians(camera->fieldOfView) / 2);
    turn = camera->Owner().Rotation();
    place = camera->Owner().Position() + turn * Vec3(0, 0, distance);
    // From pixels to world: 2 pixels per unit, with 1000 pixels across a height of 200, make a
    // scale of 0.4.
    unit *= height / pixels.y;
  }
  Anchoring frame{.offset = object.Offset(), .size = pixels / pixelsPerUnit_};
  const Anchoring& now = object.Anchors();
  // The offset is left out, as it was copied from the object itself.
  bool isSame = object.HasFrame() && now.anchorMin == frame.anchorMin && now.anchorMax == frame.anchorMax &&
                now.pivot == frame.pivot && now.size == frame.size;
  if (!isSame) object.SetAnchors(frame);
  if (object.Position() != place) object.SetPosition(place);
  if (object.Rotation() != turn) object.SetRotation(turn);
  if (object.LocalScale() != Vec3(unit)) object.SetLocalScale(Vec3(unit));
}

}
