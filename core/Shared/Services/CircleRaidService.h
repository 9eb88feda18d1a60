#pragma once

// What raids earn: each member's contribution brings rewards of its own, the circle's brings those of the
// season.

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"

namespace VORN {

ENUM(ReciveState, Recived, NotReceived, Receivable)

struct ContributionRewardInfo {
  int64_t Id = 0;
  Ref<RewardInfo> Reward;
  // What it takes.
  int64_t Contribution = 0;
  ReciveState State = {};
  FIELDS(Id, Reward, Contribution, State)
};

struct ContributionRewardList {
  List<Ref<ContributionRewardInfo>> RewardList;
  int64_t CurrentContribution = 0;
  FIELDS(RewardList, CurrentContribution)
};

struct CurrentContributionInfo {
  int64_t UserId = 0;
  int64_t CurrentContribution = 0;
  FIELDS(UserId, CurrentContribution)
};

struct CurrentContributionList {
  ::VORN::List<Ref<CurrentContributionInfo>> List;
  FIELDS(List)
};

struct SeasonRewardInfo {
  List<Ref<RewardInfo>> RewardList;
  int64_t Contribution = 0;
  FIELDS(RewardList, Contribution)
};

struct SeasonRewardList {
  List<Ref<SeasonRewardInfo>> RewardList;
  int64_t CurrentCircleContribution = 0;
  FIELDS(RewardList, CurrentCircleContribution)
};

struct ReceiveCircleRewardResult {
  List<Ref<RewardInfo>> RewardList;
  FIELDS(RewardList)
};

CONTRACT(ICircleRaidService, CircleRaidServiceClient,
  (ListSeasonRewardsAsync, Plain, Ref<SeasonRewardList>(int64_t circleId)),
  (ListContributionRewardsAsync, Plain, Ref<ContributionRewardList>(int64_t circleId)),
  (ListContributionsAsync, Plain, Ref<CurrentContributionList>(int64_t circleId)),
  (ReceiveContributionRewardAsync, Goods | Told,
   Ref<ReceiveCircleRewardResult>(int64_t circleId, int64_t rewardId)),
  (ReceiveAllContributionRewardAsync, Goods | Told, Ref<ReceiveCircleRewardResult>(int64_t circleId)))

}
