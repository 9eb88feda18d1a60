#pragma once

// Sells stamina in a circle for stamina items and premium stones.

#include "server/Circles/Circles.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Purse.h"

namespace server {

class StaminaRecovery {
public:
  // One use of premium stones, as the players' dialogs show it.
  static constexpr int64_t StoneCost = 10, StoneEffect = 5;

  explicit StaminaRecovery(World& world)
      : database_(world.Get<Database>()), circles_(world.Get<Circles>()),
        possessions_(world.Get<Possessions>()), purse_(world.Get<Purse>()), deeds_(world.Get<Deeds>()) {}

  // Takes all payments or, refusing, none.
  VORN::CircleWithStaminaInfo Recover(int64_t userId, int64_t circleId,
                                      const VORN::List<VORN::Ref<VORN::StaminaResourceInfo>>& payments);

private:
  // Returns the stamina that it buys.
  int64_t Take(int64_t userId, const VORN::Ref<VORN::StaminaResourceInfo>& payment);

  Database& database_;
  Circles& circles_;
  const Possessions& possessions_;
  Purse& purse_;
  Deeds& deeds_;
};

}
