#pragma once

#include "core/Battle/BattleData.h"

namespace battle {

// Tables in which everything that the rules know happens within a minute: every effect, every trigger, flying
// and looping enemies, bosses of both kinds, two waves. Made for tests and benchmarks, not for players.
class WildWorld {
public:
  // How many operations there are, from id 1.
  static constexpr int64_t operations = 6;
  // The last one has 60 enemies on the field at a time, who don't fall.
  static constexpr int64_t crowded = 6;

  static void Fill();
  // A room of three members with eight cards each.
  static Battle::BattleStart Start(int64_t operation, uint32_t seed);
};

}
