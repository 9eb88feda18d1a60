#pragma once

// The calls of the new player's tutorial. Those that take a `progress` write it into the cached header when
// they succeed, whatever the server answers.

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/TutorialService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class TutorialApi {
public:
  static engine::Routine<> UpdateTutorialProgressAsync(int32_t progress, std::function<void()> callback,
                                                       ErrorCallback errorCallback);
  // Grants nothing; the confirmation grants the last result.
  static engine::Routine<>
  RollTutorialGacha(Callback<VORN::List<VORN::Ref<VORN::TutorialGachaResultInfo>>> callback,
                    ErrorCallback errorCallback);
  static engine::Routine<> ConfimTutorialGachaResult(int32_t progress, ErrorCallback errorCallback);
  // Both leave the skins that were won in TutorialManager::tutorialSkins.
  static engine::Routine<> LotterySkin(int32_t progress,
                                       Callback<VORN::Ref<VORN::TutorialSkinRewardInfo>> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> GetTutorialSkin(Callback<VORN::List<VORN::Ref<VORN::RewardInfo>>> callback,
                                           ErrorCallback errorCallback);
  // The player is no beginner any more, which the cached header then says too.
  static engine::Routine<> FinishTutorial(std::function<void()> callback, ErrorCallback errorCallback);
};

}
