#pragma once

// The sheet that a screen is laid out on. Its frame always covers the whole picture: designs are drawn for
// 1080 by 1920 units, a larger or differently shaped window changes how many pixels a unit has and how much
// room there is.
//
// A canvas with a camera hangs in the world, in front of that camera, so that figures and effects can stand
// before or behind it. One without lies over all cameras. A canvas inside another only lifts its part over
// the rest.

#include "engine/Core/Object.h"
#include "engine/View/Camera.h"

namespace engine {

// Match: the design's width or height fits the screen, or anything between. Pixels: a unit is a pixel.
ENUM(CanvasScale, Match, Pixels)

class Canvas : public Component {
public:
  Handle<Camera> camera;
  // From the camera.
  float distance = 100;
  // A higher one covers a lower one; inside another canvas it is added to that one's.
  int order = 0;
  CanvasScale scaling = CanvasScale::Match;
  Vec2 design{1080, 1920};
  // 0 follows the screen's width, 1 its height; below 0 whichever leaves the whole design on the screen.
  float match = -1;
  FIELDS(camera, distance, order, scaling, design, match)

  // The outermost canvas that an object lies on, null in the world.
  static Canvas* Of(const Object& object);

  // Pixels of the screen in one unit.
  float PixelsPerUnit() const { return pixelsPerUnit_; }
  // What the canvas is drawn with, and what those without a camera are drawn with: a unit of the world is a
  // pixel.
  View Look() const;
  static View TopView();
  // Where a point of the canvas, or of anything on it, lies on the screen.
  Vec2 ToScreen(Vec3 world) const;
  // The point of a frame that lies under a pixel, in the frame's local units.
  Vec2 ToLocal(Vec2 screen, const Object& frame) const;
  // An object's frame on the screen, as the upright rectangle around it.
  Rect ToScreen(const Object& frame) const;

  // Takes the screen's size and the camera's place now. Happens by itself before every layout.
  void Fit();

  void OnCreated() override { Fit(); }

private:
  friend class Stage;
  // Whether members were changed since the last call, which nobody else notices.
  bool TakeChange();

  float pixelsPerUnit_ = 1;
  Handle<Camera> seenCamera_;
  int seenOrder_ = 0;
};

}
