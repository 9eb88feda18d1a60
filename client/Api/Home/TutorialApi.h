#pragma once

// The calls of the new player's tutorial. Those that take a `progress` write it into the cached header when
// they succeed, whatever the server answers.

#include "client/Net/Answer.h"
#include "core/Shared/Services/TutorialService.h"

namespace Vorn {

class TutorialApi {
public:
  using Draws = VORN::List<VORN::Ref<VORN::TutorialGachaResultInfo>>;
  using Rewards = VORN::List<VORN::Ref<VORN::RewardInfo>>;

  static Asking<void> UpdateTutorialProgressAsync(int32_t progress);
  // Grants nothing; the confirmation grants the last result.
  static Asking<Draws> RollTutorialGacha();
  static Asking<void> ConfimTutorialGachaResult(int32_t progress);
  // Both leave the skins that were won in TutorialManager::tutorialSkins.
  static Asking<VORN::Ref<VORN::TutorialSkinRewardInfo>> LotterySkin(int32_t progress);
  static Asking<Rewards> GetTutorialSkin();
  // The player is no beginner any more, which the cached header then says too.
  static Asking<void> FinishTutorial();
};

}
