#pragma once

#include "engine/Core/Object.h"

namespace engine {

// The matrix that draws a flat figure so that it faces the camera: at the object's place and scale, parallel
// to the camera's picture. `eye` is the camera's object, or null on a canvas that lies over all cameras. An
// object that faces the camera already keeps its own rotation.
Mat4 Upright(const Object& object, const Object* eye);

}
