#pragma once

#include "client/Frame/LoadedBridgeDatum.h"
#include "client/Net/Answer.h"
#include "core/Shared/Services/MissionService.h"

namespace Vorn {

// What is received is kept in the caches when the routine ends.
class MissionApi {
public:
  using Reward = VORN::Ref<VORN::RewardInfo>;

  // `isAskedFor`: the player waits for it, and is told of a failure.
  static Asking<VORN::Ref<VORN::MissionListInfo>> GetMissionInfo(bool isAskedFor = true);
  static Asking<Reward> GetMissionItem(int64_t id);
  static Asking<VORN::List<Reward>> GetMissionAllItem();
};

struct MissionBridgeDatum : LoadedBridgeDatum<MissionBridgeDatum> {
  VORN::MissionListInfo MissionInfo;

  explicit MissionBridgeDatum(VORN::MissionListInfo info = {}) : MissionInfo(std::move(info)) {}
};

}
