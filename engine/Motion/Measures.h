#pragma once

#include "engine/Motion/Tween.h"

namespace engine {

// What of an object itself can be moved.
struct Measures {
  static const Movable Place, Offset, Size, Pivot, Scale, Rotation, Angles;
};

}
