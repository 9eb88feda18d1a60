#pragma once

// ポリポリ::CTD may be called on any thread and at any moment, but the program ends in one way only: as if
// the player had closed its window, so that all who put things away then are told. The wish waits for the
// next frame.

#include "engine/Draw/Window.h"

namespace Vorn {

struct ProgramEnd {
  // Holds as long as the loop's systems do.
  static void Open(engine::Window& window);
};

}
