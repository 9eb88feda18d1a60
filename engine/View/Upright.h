#pragma once

#include "engine/Core/Object.h"

namespace engine {

// Where a cut-out stands when it faces whoever looks: its foot at the object's place, its picture in the plane
// of the eye's, as large as the object's scale says. The eye is a camera's object, or none on a canvas that
// lies over all cameras. What faces the eye anyway keeps its turn in the picture.
Mat4 Upright(const Object& object, const Object* eye);

}
