#pragma once

// Takes what a player pays with: items, coins, gacha stones, premium stones.
//
//   database.Change([&] {
//     purse.Take(userId, {RewardContentType::Gem, 0, 300});
//     possessions.Give(userId, goods);
//   });

#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

class Purse {
public:
  explicit Purse(World& world) : players_(world.Get<Players>()), possessions_(world.Get<Possessions>()) {}

  // Returns how much is left, and refuses when there isn't enough. Free premium stones go before paid ones.
  // Not from within Players::Change or Possessions::Change of that player.
  int64_t Take(int64_t userId, const Gift& price);

private:
  Players& players_;
  Possessions& possessions_;
};

}
