#pragma once

// Where the frame of an object lies in a picture.

#include <array>

#include "engine/Core/Object.h"
#include "engine/View/Camera.h"

namespace engine {

using Corners = std::array<Vec2, 4>;

// In pixels.
Corners OnScreen(const View& view, const Object& object, Rect frame);
// The upright rectangle around a frame, where the picture reaches from -1 to 1. Pixels cost too much for a
// long list.
Rect InPicture(const View& view, const Object& object, Rect frame);

Rect Around(const Corners& corners);
Rect Inside(Rect frame, Vec4 inset);
Rect Common(Rect a, Rect b);
bool IsEmpty(Rect rect);

}
