#pragma once

// How the circle's raid stands. The members first wear the stage down, then fight its boss a limited number
// of times.

#include <optional>

#include "core/Shared/Service.h"

namespace VORN {

ENUM(CircleRaidState, InProgress, Bossfight)

struct Contributor {
  Text Name;
  int64_t contribution = 0;
  FIELDS(Name, contribution)
};

struct CircleRaidInfo {
  int64_t CircleId = 0;
  // None between seasons.
  std::optional<int64_t> SeasonId;
  std::optional<int64_t> StageId;
  int64_t SupportBonus = 0;
  // Best first.
  List<Ref<Contributor>> Contributors;
  CircleRaidState RaidState = {};
  // Against the stage's durability.
  int64_t CurrentProgress = 0;
  // These three count once the boss fights.
  int64_t CurrentBossHp = 0;
  int32_t BossChallengeLimit = 0;
  int32_t CurrentChallengeCount = 0;
  FIELDS(CircleId, SeasonId, StageId, SupportBonus, Contributors, RaidState, CurrentProgress, CurrentBossHp,
         BossChallengeLimit, CurrentChallengeCount)
};

HUB_CONTRACT(ICircleRaidHub,
  (JoinAsync, void()),
  (JoinByCircleIdAsync, void(int64_t circleId)),
  (LeaveAsync, void()),
  (GetRaidInfoAsync, Ref<CircleRaidInfo>(int64_t circleId)))

HUB_CONTRACT(ICircleRaidHubReceiver,
  (OnUpdateInfo, void(int64_t circleId, Ref<CircleRaidInfo> info)))

}
