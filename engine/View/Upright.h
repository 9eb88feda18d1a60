#pragma once

#include "engine/Core/Object.h"

namespace engine {

class Painter;

// Where a cut-out stands when it faces whoever draws it: its foot at the object's place, its picture in the
// plane of the camera's, as large as the object's scale says. On a canvas it just lies in its object's plane.
Mat4 Upright(const Object& object, const Painter& painter);

}
