#pragma once

#include "engine/Core/Object.h"

namespace engine {

// Cuts everything below its object at the object's frame. Costs next to nothing: right for lists that scroll.
class RectMask : public Component {
public:
  // Left, upper, right and lower edge move inwards by so much.
  Vec4 inset{0, 0, 0, 0};
  FIELDS(inset)
};

// Cuts everything below its object by the shape of the object's graphic.
class ShapeMask : public Component {
public:
  // The graphic is seen itself too.
  bool showsShape = true;
  FIELDS(showsShape)
};

}
