#pragma once

// What each circle has contributed in each season, and who took part. After a season they get the rewards for
// that total when they next open the home screen, however late. Whoever took part in more circles than one
// can be in at once is rewarded for the best of them.

#include "core/Master/Seasons.h"
#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

class Seasons {
public:
  explicit Seasons(World& world) : Seasons(world.Get<Database>()) {}
  explicit Seasons(Database& database) : database_(database) {}

  // The one that runs; null between two.
  static const SeasonObzekt::Obzekt* Current();
  static std::vector<Gift> GiftsOf(const SeasonRewardObzekt::Obzekt& tier);

  void Add(int64_t seasonId, int64_t circleId, const VORN::Dictionary<int64_t, int64_t>& contributions);
  // Those of all seasons that have ended, once.
  VORN::List<VORN::Ref<VORN::RewardInfo>> TakeRewards(int64_t userId, Possessions& possessions);

private:
  struct Score {
    int64_t CircleId = 0;
    int64_t Contribution = 0;
    // Who has taken part and is still to be rewarded.
    VORN::List<int64_t> UserIds;
    FIELDS(CircleId, Contribution, UserIds)
  };
  struct Standing {
    VORN::List<VORN::Ref<Score>> Scores;
    FIELDS(Scores)
  };

  Database& database_;
  Shelf<int64_t, Standing> standings_{database_, "season standing"};
};

void RegisterCheckin(Services& services, Seasons& seasons, Possessions& possessions);

}
