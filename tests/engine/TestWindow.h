#pragma once

#include "engine/Draw/Graphics.h"
#include "engine/Draw/Window.h"

#include <glm/ext/matrix_clip_space.hpp>

namespace engine {

// The one window of the test program, without a display. It stays to the end: the graphics driver is gone
// before static variables are.
inline Window& TestWindow() {
  static auto* window = new Window({.width = 400, .height = 300, .headless = true});
  return *window;
}

// A camera whose units are the target's pixels, y up.
inline View PixelView(std::shared_ptr<RenderTarget> target = nullptr, Colour clear = {0, 0, 0, 1}) {
  View view{.target = std::move(target), .clear = clear};
  Vec2 size = view.Pixels();
  view.matrix = glm::orthoLH(0.0f, size.x, 0.0f, size.y, -1000.0f, 1000.0f);
  return view;
}

}
