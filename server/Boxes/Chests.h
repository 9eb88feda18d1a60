#pragma once

// Treasure chests. Each one that is opened gives one entry of its lineup, drawn by weight. Skins that the
// player has are left out.

#include "server/Players/Deeds.h"
#include "server/Possessions/Purse.h"

namespace server {

class Chests {
public:
  static constexpr int64_t MaxAtOnce = 99;

  explicit Chests(World& world)
      : database_(world.Get<Database>()), possessions_(world.Get<Possessions>()), purse_(world.Get<Purse>()),
        deeds_(world.Get<Deeds>()) {}

  // `stackId` is the player's stack of chests. Equal rewards come as one.
  VORN::List<VORN::Ref<VORN::RewardInfo>> Open(int64_t userId, int64_t stackId, int64_t quantity);

private:
  Database& database_;
  Possessions& possessions_;
  Purse& purse_;
  Deeds& deeds_;
};

}
