#pragma once

// A security mission of a circle. The server has no calls for them yet.

#include "base/Clock.h"
#include "client/Api/Circles/Delivery.h"

namespace Vorn {

// Ready to be started; waiting for members; departed; done.
ENUM(MaintainingSecurityState, Ready, Stanby, WaitingForComplete, Complete)

struct ReactionInfo {
  base::Text ReactionId = "";
  std::vector<VORN::Ref<VORN::UserInfo>> ReactionMembers;
};

struct MaintainingSecurityReward {
  // So many members must take part.
  int64_t NeedJoinCount = 0;
  base::Text ContentType = "";
  int64_t ContentId = 0, ContentCount = 0;
};

struct MaintainingSecurityInfo {
  MaintainingSecurityState State = MaintainingSecurityState::Ready;
  base::Text StageName = "";
  int32_t DifficultyLevel = 1;
  // Who started it, and what they wrote.
  base::Text PlayerName = "";
  int64_t PlayerIconId = 0;
  base::Text Message = "";
  int64_t NeedTotalStrength = 0;
  base::DateTime NecessaryAt = base::Clock::Now(), DepartureAt = NecessaryAt, CompleteAt = NecessaryAt;
  CircleMemberRefs JoinMembers = CircleMemberRefs::Empty();
  std::vector<MaintainingSecurityReward> Rewards;
  std::vector<ReactionInfo> Reactions;
};
using MaintainingSecurityInfos = std::vector<MaintainingSecurityInfo>;

}
