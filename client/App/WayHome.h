#pragma once

// The drive command "find home": leaves wherever the player stands, as a player does who only wants out. It
// presses nothing but what leads out of screens and dialogs, and fails when that doesn't end at home. A
// battle has no way out; its end is waited for.

#include "engine/Drive/Drive.h"

namespace Vorn {

struct WayHome {
  static engine::Routine<> Find(engine::Drive& drive);
};

}
