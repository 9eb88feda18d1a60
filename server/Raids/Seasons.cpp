#include "server/Raids/Seasons.h"

#include <algorithm>
#include <ranges>

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/Slots.h"
#include "server/Badges/Badges.h"
#include "server/Circles/Circles.h"
#include "server/LoginBonus/Checkins.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using SeasonRow = SeasonObzekt::Obzekt;
using RewardRow = SeasonRewardObzekt::Obzekt;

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
      score->Contribution += contribution;
      auto member = FindBy(score->Members, &Member::UserId, userId);
      if (!member) {
        score->Members.push_back(member = Member{.UserId = userId});
        // Standings that were stored without members have them here already.
        if (!std::ranges::count(score->UserIds, userId)) score->UserIds.push_back(userId);
      }
      member->Contribution += contribution;
    }
    standings_.Put(seasonId, standing);
  });
}

template <class Change> void Seasons::ForEachEnded(Change change) {
  for (auto& season : MasterDataCollection::seasonMaster.All()) {
    auto standing = season.endAt < base::Clock::UtcNow() ? standings_.Find(season.id) : std::nullopt;
    if (standing && change(season, *standing)) standings_.Put(season.id, *standing);
  }
}

List<Ref<RewardInfo>> Seasons::TakeRewards(int64_t userId, Possessions& possessions) {
  // One change, or two calls at once would both be paid.
  return database_.Change([&] {
    std::vector<Gift> gifts;
    ForEachEnded([&](auto& season, Standing& standing) {
      std::vector<int64_t> totals;
      for (auto& score : standing.Scores) {
        if (std::erase(score->UserIds, userId)) totals.push_back(score->Contribution);
      }
      std::ranges::sort(totals, std::greater());
      for (auto total : totals | std::views::take(Circles::MaxJoined))
        std::ranges::copy(GiftsFor(season.seasonRewardGroupId, total), std::back_inserter(gifts));
      return !totals.empty();
    });
    auto untold = untold_.Find(userId).value_or(List<Ref<RewardInfo>>::Empty());
    if (gifts.empty()) return untold;
    auto rewards = untold;
    for (auto& reward : possessions.Give(userId, gifts)) {
      rewards.push_back(reward);
      auto again = *reward;
      again.ReceiveItem = nullptr;
      untold.push_back(again);
    }
    untold_.Put(userId, untold);
    return rewards;
  });
}

void Seasons::NoteTold(int64_t userId) {
  database_.Change([&] {
    if (untold_.Contains(userId)) untold_.Remove(userId);
  });
}

std::vector<Seasons::Contribution> Seasons::TakeContributions(int64_t userId) {
  return database_.Change([&] {
    std::vector<Contribution> taken;
    ForEachEnded([&](auto& season, Standing& standing) {
      auto before = taken.size();
      for (auto& score : standing.Scores) {
        auto member = FindBy(score->Members, &Member::UserId, userId);
        if (!member || std::exchange(member->IsTaken, true)) continue;
        taken.push_back({&season, score->CircleId, member->Contribution});
      }
      return taken.size() > before;
    });
    return taken;
  });
}

void RegisterSeasons(World& world) {
  auto& seasons = world.Get<Seasons>();
  world.Get<Checkins>().Listen(
      [&seasons, &possessions = world.Get<Possessions>()](int64_t userId, Checkins::Rewards& rewards) {
        std::ranges::copy(seasons.TakeRewards(userId, possessions), std::back_inserter(rewards));
      });
  // Home shows the rewards first and then asks for its badges.
  world.Get<Badges>().Add([&](int64_t userId, BadgeInfo&) { seasons.NoteTold(userId); });
}

}
