#pragma once

#include <cstdint>

#include "base/Enum.h"
#include "engine/Core/Vectors.h"

namespace engine {

// Cancelled: the game lost the finger, as when another program came to the front.
ENUM(TouchPhase, Began, Moved, Resting, Ended, Cancelled)

// A finger on the screen, or the mouse while its left button is down. Places are in pixels from the lower
// left corner.
struct Touch {
  int64_t id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 place{0, 0};
  // Since the last frame.
  Vec2 moved{0, 0};
  // Where it came down.
  Vec2 start{0, 0};
  // How often the mouse was pressed in a row at this place, and whether Shift was held. A finger presses
  // once.
  int clicks = 1;
  bool shift = false;
  // It has left its start far enough to mean a drag.
  bool isDragging = false;

  bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

}
