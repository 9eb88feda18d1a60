#pragma once

#include "engine/Core/Object.h"

namespace engine {

class Painter;

// Whatever can be seen: a picture or text on a canvas, a sprite, figure or burst of sparks in the world.
// Below a canvas a component takes its place among the canvas's elements: parents first, then child after
// child. In the world the higher order covers the lower, and within an order the nearer covers the farther.
class Visible : public Component {
public:
  int order = 0;
  FIELDS(order)

  // While it lives, it paints this itself, at the right moment between its own pictures: an effect that moves
  // and tints what it plays on.
  Handle<Component> lentTo;

  // Adds the triangles. Called for each camera that sees the object, after something has changed.
  virtual void Paint(Painter& painter) = 0;
};

}
