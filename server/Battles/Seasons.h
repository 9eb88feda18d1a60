#pragma once

// The circles' ranking of each season, and what it brought to those who took part: it waits until the player
// next comes home.

#include "core/Master/Seasons.h"
#include "server/Possessions/Possessions.h"

namespace server {

class Seasons {
public:
  explicit Seasons(Database& database) : database_(database) {}

  // The one that runs; null between two.
  static const SeasonObzekt::Obzekt* Current();

  void Add(int64_t seasonId, int64_t circleId, const VORN::Dictionary<int64_t, int64_t>& contributions) const;
  // Those of the last season that has ended, once.
  VORN::List<VORN::Ref<VORN::RewardInfo>> TakeRewards(int64_t userId, const Possessions& possessions) const;

private:
  struct Score {
    int64_t CircleId = 0;
    int64_t Contribution = 0;
    VORN::List<int64_t> UserIds;
    FIELDS(CircleId, Contribution, UserIds)
  };
  struct Ranking {
    VORN::List<VORN::Ref<Score>> Scores;
    FIELDS(Scores)
  };

  Database& database_;
  Shelf<int64_t, Ranking> rankings_{database_, "season ranking"};
  // The last season that each player was rewarded for.
  Shelf<int64_t, int64_t> rewarded_{database_, "season rewarded"};
};

void RegisterCheckin(Services& services, const Seasons& seasons, const Possessions& possessions);

}
