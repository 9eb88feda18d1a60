#pragma once

// What each circle has contributed in each season, and who took part. After a season they get the rewards for
// that total when they next open the home screen, however late. Whoever took part in more circles than one
// can be in at once is rewarded for the best of them. What a member's own contributions earn is paid by
// RaidRewards, which asks for them here once the season is over.

#include "core/Master/Seasons.h"
#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

class Seasons {
public:
  explicit Seasons(World& world) : database_(world.Get<Database>()) {}

  // The one that runs; null between two.
  static const SeasonObzekt::Obzekt* Current();
  static std::vector<Gift> GiftsOf(const SeasonRewardObzekt::Obzekt& tier);

  // A battle may end after its season. It counts all the same, but not for who has been rewarded by then.
  void Add(int64_t seasonId, int64_t circleId, const VORN::Dictionary<int64_t, int64_t>& contributions);
  // Pays for all seasons that have ended, once. The rewards are told again until NoteTold, since the answer
  // may get lost; then without the new totals.
  VORN::List<VORN::Ref<VORN::RewardInfo>> TakeRewards(int64_t userId, Possessions& possessions);
  void NoteTold(int64_t userId);

  // What a player has contributed to one circle in a season that has ended.
  struct Contribution {
    const SeasonObzekt::Obzekt* season;
    int64_t circleId, amount;
  };
  // Each is handed out once.
  std::vector<Contribution> TakeContributions(int64_t userId);

private:
  struct Member {
    int64_t UserId = 0;
    int64_t Contribution = 0;
    // TakeContributions has handed it out.
    bool IsTaken = false;
    FIELDS(UserId, Contribution, IsTaken)
  };
  struct Score {
    int64_t CircleId = 0;
    int64_t Contribution = 0;
    // Who is still to be rewarded for the total.
    VORN::List<int64_t> UserIds;
    // Everybody who has taken part.
    VORN::List<VORN::Ref<Member>> Members;
    FIELDS(CircleId, Contribution, UserIds, Members)
  };
  struct Standing {
    VORN::List<VORN::Ref<Score>> Scores;
    FIELDS(Scores)
  };

  // Calls `change` for each season that has ended, and keeps the standing where that returns true.
  template <class Change> void ForEachEnded(Change change);

  Database& database_;
  Shelf<int64_t, Standing> standings_{database_, "season standing"};
  Shelf<int64_t, VORN::List<VORN::Ref<VORN::RewardInfo>>> untold_{database_, "untold season rewards"};
};

void RegisterSeasons(World& world);

}
