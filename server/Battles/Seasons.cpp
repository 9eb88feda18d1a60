/*
 * Keeps each season's contributions by circle and turns them into gifts after its end. Add raises
 * a circle's total and lists who took part. TakeRewards strikes a user from those lists and pays
 * by the totals, so the lists are also the record of who is still unpaid.
 */
#include "server/Battles/Seasons.h"

#include <algorithm>
#include <ranges>

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/Slots.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "server/Circles/Circles.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using SeasonRow = SeasonObzekt::Obzekt;
using RewardRow = SeasonRewardObzekt::Obzekt;

// Tiers include both ends, and every one that matches pays. With tiers 0 to 999 and 1000 to 4999,
// a contribution of 1000 gets the second only.
std::vector<Gift> GiftsFor(int64_t groupId, int64_t contribution) {
  std::vector<Gift> gifts;
  for (auto& row : MasterDataCollection::seasonRewardMaster.All()) {
    if (row.groupId == groupId && row.contributionStart <= contribution &&
        contribution <= row.contributionEnd)
      std::ranges::copy(Seasons::GiftsOf(row), std::back_inserter(gifts));
  }
  return gifts;
}

}

std::vector<Gift> Seasons::GiftsOf(const RewardRow& tier) {
  struct Content {
    Text type;
    int64_t id;
    int32_t quantity;
  };
  std::vector<Gift> gifts;
  for (auto& content : Vorn::Slots<Content, 8, &RewardRow::content1Type, &RewardRow::content1Id,
                                   &RewardRow::content1Quantity>(tier)) {
    auto kind = base::ParseEnum<RewardContentType>(content.type);
    if (kind && content.quantity > 0) gifts.push_back({*kind, content.id, content.quantity});
  }
  return gifts;
}

const SeasonRow* Seasons::Current() {
  auto now = base::Clock::UtcNow();
  for (auto& season : MasterDataCollection::seasonMaster.All()) {
    // The moment endAt still belongs to the season. TakeRewards pays only after it, so no season
    // is running and paid at once.
    if (season.startAt <= now && now <= season.endAt) return &season;
  }
  return nullptr;
}

void Seasons::Add(int64_t seasonId, int64_t circleId, const Dictionary<int64_t, int64_t>& contributions) {
  if (contributions.empty()) return;
  database_.Change([&] {
    auto standing = standings_.Find(seasonId).value_or(Standing{});
    auto score = FindBy(standing.Scores, &Score::CircleId, circleId);
    if (!score) standing.Scores.push_back(score = Score{.CircleId = circleId});
    for (auto& [userId, contribution] : contributions) {
      // The circle's total grows by each share, while a user is listed once: 300 from user 7 and
      // 200 from user 8 raise 1000 to 1500.
      score->Contribution += contribution;
      if (std::ranges::find(score->UserIds, userId) == score->UserIds.end()) score->UserIds.push_back(userId);
    }
    standings_.Put(seasonId, standing);
  });
}

List<Ref<RewardInfo>> Seasons::TakeRewards(int64_t userId, Possessions& possessions) {
  // One change, or two calls at once would both be paid.
  return database_.Change([&] {
    std::vector<Gift> gifts;
    for (auto& season : MasterDataCollection::seasonMaster.All()) {
      auto standing = season.endAt < base::Clock::UtcNow() ? standings_.Find(season.id) : std::nullopt;
      if (!standing) continue;
      std::vector<int64_t> totals;
      for (auto& score : standing->Scores) {
        // Struck from every circle at once, also from those beyond MaxJoined, or the next call
        // would pay for the circles left over.
        if (std::erase(score->UserIds, userId)) totals.push_back(score->Contribution);
      }
      if (totals.empty()) continue;
      standings_.Put(season.id, *standing);
      // The largest totals come first for the cut below. Were MaxJoined 2, totals of 500, 900 and
      // 700 would pay for 900 and 700.
      std::ranges::sort(totals, std::greater());
      for (auto total : totals | std::views::take(Circles::MaxJoined))
        std::ranges::copy(GiftsFor(season.seasonRewardGroupId, total), std::back_inserter(gifts));
    }
    return gifts.empty() ? List<Ref<RewardInfo>>::Empty() : possessions.Give(userId, gifts);
  });
}

void RegisterCheckin(Services& services, Seasons& seasons, Possessions& possessions) {
  services.On(ICheckinService::CheckinAsync,
              [&](const Caller& caller) { return seasons.TakeRewards(caller.userId, possessions); });
}

}
