#pragma once

// What contributions to a raid earn. A member's own contribution in a circle reaches rewards, each of which
// is sent to the present box once a season: when they ask for it, or else when they come home after the
// season. Whoever changes circles receives a reward no more often than somebody who stays in as many as one
// can join. The tiers of the circle's total are only listed here; Seasons pays them when the season has
// ended. Both are listed for members only.

#include "core/Shared/Services/CircleRaidService.h"
#include "server/Boxes/Presents.h"
#include "server/Circles/Circles.h"
#include "server/Raids/Raids.h"

namespace server {

class RaidRewards {
public:
  explicit RaidRewards(World& world)
      : database_(world.Get<Database>()), circles_(world.Get<Circles>()), raids_(world.Get<Raids>()),
        seasons_(world.Get<Seasons>()), presents_(world.Get<Presents>()) {}

  // Of every member. Anybody may ask, as anybody may see the member list.
  VORN::CurrentContributionList Contributions(int64_t circleId) const;
  VORN::SeasonRewardList SeasonTiers(int64_t userId, int64_t circleId) const;
  VORN::ContributionRewardList List(int64_t userId, int64_t circleId) const;
  int32_t CountReceivable(int64_t userId, int64_t circleId) const;

  // Refuses a reward that can't be received. Without an id, receives all that can.
  VORN::ReceiveCircleRewardResult Receive(int64_t userId, int64_t circleId, std::optional<int64_t> rewardId);
  // What the player has reached in seasons that have ended, and not received.
  void SendRemaining(int64_t userId);

private:
  // What one player has received in the season in which they last received something.
  struct Received {
    int64_t SeasonId = 0;
    // By circle id.
    VORN::Dictionary<int64_t, VORN::List<int64_t>> RewardIds;
    FIELDS(SeasonId, RewardIds)

    bool Has(int64_t circleId, int64_t rewardId) const;
  };
  static VORN::ContributionRewardList ListFor(const SeasonObzekt::Obzekt* season, int64_t circleId,
                                              int64_t contribution, const Received& received);
  // Sends those that can be received, or the one with that id, and notes it.
  VORN::List<VORN::Ref<VORN::RewardInfo>> Send(int64_t userId, int64_t circleId,
                                               const VORN::ContributionRewardList& list,
                                               std::optional<int64_t> rewardId, Received& received);
  Received ReceivedBy(int64_t userId, int64_t seasonId) const;
  Raid RaidFor(int64_t userId, int64_t circleId) const;

  Database& database_;
  const Circles& circles_;
  const Raids& raids_;
  Seasons& seasons_;
  Presents& presents_;
  Shelf<int64_t, Received> received_{database_, "received raid rewards"};
};

}
