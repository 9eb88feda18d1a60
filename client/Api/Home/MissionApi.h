#pragma once

#include "client/Api/Callbacks.h"
#include "client/Frame/SceneInfo.h"
#include "core/Shared/Services/MissionService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// What is received is kept in the caches before the callback hears of it.
class MissionApi {
public:
  using Reward = VORN::Ref<VORN::RewardInfo>;

  static engine::Routine<> GetMissionInfo(Callback<VORN::MissionListInfo> callback,
                                          ErrorCallback errorCallback);
  // The reward is absent when the reply has none.
  static engine::Routine<> GetMissionItem(int64_t id, Callback<Reward> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetMissionAllItem(Callback<VORN::List<Reward>> callback,
                                             ErrorCallback errorCallback);
};

struct MissionBridgeDatum : BridgeDatumBase {
  VORN::MissionListInfo MissionInfo;

  explicit MissionBridgeDatum(VORN::MissionListInfo info = {}) : MissionInfo(std::move(info)) {}
  void AddBridgeDatum(const BridgeDatumBase&) override {}
};

}
