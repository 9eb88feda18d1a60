#pragma once

#include <cstdint>

#include "base/Enum.h"
#include "base/Text.h"
#include "engine/Core/Vectors.h"

namespace engine {

// Keys that mean something beyond the letter that they type.
ENUM(Key, Other, Escape, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, Space, A, C, V, X,
     Z)

// Something that happened to the window, as it came. Places are in pixels from the lower left corner.
struct WindowEvent {
  MEMBER_ENUM(Kind, PointerMove, PointerDown, PointerUp, Wheel, TouchDown, TouchMove, TouchUp, KeyDown, KeyUp,
              Text, Composition, Focus, Blur, Pause, Resume, Resize, Quit)
  Kind kind = Kind::PointerMove;
  Vec2 place{0, 0};
  // Wheel: lines to the right and up.
  Vec2 lines{0, 0};
  // The mouse button from 1 (left) on, or the finger.
  int64_t pointer = 0;
  Key key = Key::Other;
  bool shift = false, control = false;
  // PointerDown: how often it was pressed in a row at this place.
  int clicks = 1;
  // Text: what was typed. Composition: what the Japanese input shows until it is confirmed, the caret's place
  // in it and the length of the part being converted, both in characters; empty when it was given up.
  base::Text text;
  int caret = 0, selected = 0;
};

}
