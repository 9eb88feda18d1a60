#pragma once

// What a component draws with. The painter knows the surroundings, so that a component only adds its
// triangles: masks, scrolled parts, the transparency of groups and the order of canvases come by themselves.

#include <optional>

#include "engine/Draw/Graphics.h"

namespace engine {

class Camera;

// What an element's parents mean for it.
struct Surroundings {
  float alpha = 1;
  int order = 0;
  float distance = 0;
  std::optional<Rect> clip;
  uint8_t masks = 0;
  // On a control that is switched off.
  bool isOff = false;
};

// What an effect does to the thing that it plays on.
struct Change {
  Mat4 matrix{1};
  Colour colour;
  // 1 fills the shape with the colour alone.
  float flat = 0;
};

class Painter : public Surroundings {
public:
  Painter(DrawList& list, const View& view, const Camera* camera) : view(view), camera(camera), list_(list) {}

  // Order, distance, clip and masks are filled in, the alpha is multiplied.
  void Add(DrawItem item);
  // What is painted now is not final: paint it again in the next frame, even if no object changes.
  void AskAgain() { asksAgain = true; }

  const View& view;
  // None on a canvas that lies over all cameras.
  const Camera* camera;
  // Pixels in a unit of the world, at the canvas.
  float pixelsPerWorldUnit = 1;
  // What is painted now opens or closes a mask.
  MaskStep maskStep = MaskStep::None;
  bool asksAgain = false;
  std::optional<Change> change;
  // Something moves without being painted anew.
  bool isAlive = false;

private:
  DrawList& list_;
};

}
