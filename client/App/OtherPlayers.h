#pragma once

// The further players of a drive. Each is this program once more, with a home folder of its own, on the first
// player's server and clock.

#include "client/App/Options.h"
#include "engine/Drive/Drive.h"

namespace Vorn {

struct OtherPlayers {
  // By the first player, when the drive begins.
  static void Start(engine::Drive& drive, const Options& options);
  // Every frame: takes over the clock that another player has turned. The first player also ends the drive
  // when another one has crashed.
  static void Watch(engine::Drive& drive);
  // Tells the others how this program's clock now stands.
  static void ShareClock(engine::Drive& drive);
  // By the first player, when the drive is over. Returns the problem that one of them has had, if any.
  static std::string WaitForEnd(engine::Drive& drive);
};

}
