#pragma once

// A new player's way through the tutorial: one number that goes 0, 1, 10, 20 … 80, one step at a time and
// never back. The steps that give something are recorded by the call that gives it, in the same change, so a
// prize is neither lost nor given twice: 10 by the draw's confirmation, 30 by the first battle's end, 40 by
// the skin lottery. A call that is repeated, because its answer was lost, answers the same.

#include "core/Shared/Services/TutorialService.h"
#include "server/Boxes/Presents.h"
#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

class Tutorial {
public:
  static constexpr int32_t BattleFought = 30, SkinReceived = 40, Finished = 80;

  explicit Tutorial(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()),
        possessions_(world.Get<Possessions>()), presents_(world.Get<Presents>()) {}

  // Makes the player a tutee at that step.
  void Begin(int64_t userId, int32_t progress);
  int32_t ProgressOf(int64_t userId) const;
  void Advance(int64_t userId, int32_t progress);
  VORN::TutorialSkinRewardInfo DrawSkin(int64_t userId);
  // Empty before the lottery.
  VORN::List<VORN::Ref<VORN::RewardInfo>> DrawnSkin(int64_t userId) const;
  VORN::Ref<VORN::UserInfo> Finish(int64_t userId);

private:
  // Refuses whoever is not a tutee.
  int32_t TuteeProgress(int64_t userId) const;

  Database& database_;
  Players& players_;
  Possessions& possessions_;
  Presents& presents_;
  Shelf<int64_t, VORN::List<VORN::Ref<VORN::RewardInfo>>> skins_{database_, "tutorial skin"};
};

}
