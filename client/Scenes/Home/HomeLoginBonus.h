#pragma once

// The login bonus for a player who is at home: when the tutorial ends, and when a day begins in Japan while
// the game stays open. Its sheets are a scene of their own, which leads back home.

#include "engine/Core/Routine.h"

namespace Vorn {

struct HomeLoginBonus {
  // Asks for it, and goes to the sheets if there is one.
  static engine::Routine<> Check();
  // Does so on every new day, while the player stands at home and nothing lies over the screen. The player
  // can go on meanwhile, even to another scene: the sheets open when home is free again.
  static void CheckEveryDay();
};

}
