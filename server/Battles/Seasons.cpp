#include "server/Battles/Seasons.h"

#include <algorithm>

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/Slots.h"
#include "core/Shared/Services/LoginBonusService.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using SeasonRow = SeasonObzekt::Obzekt;
using RewardRow = SeasonRewardObzekt::Obzekt;

const SeasonRow* LastEnded() {
  auto now = base::Clock::UtcNow();
  const SeasonRow* last = nullptr;
  for (auto& season : MasterDataCollection::seasonMaster.All()) {
    if (season.endAt < now && (!last || season.endAt > last->endAt)) last = &season;
  }
  return last;
}

std::vector<Gift> GiftsFor(int64_t groupId, int64_t place) {
  struct Content {
    Text type;
    int64_t id;
    int32_t quantity;
  };
  std::vector<Gift> gifts;
  for (auto& row : MasterDataCollection::seasonRewardMaster.All()) {
    if (row.groupId != groupId || place < row.contributionStart || place > row.contributionEnd) continue;
    for (auto& content : Vorn::Slots<Content, 8, &RewardRow::content1Type, &RewardRow::content1Id,
                                     &RewardRow::content1Quantity>(row)) {
      auto kind = base::ParseEnum<RewardContentType>(content.type);
      if (kind && content.quantity > 0) gifts.push_back({*kind, content.id, content.quantity});
    }
  }
  return gifts;
}

}

const SeasonRow* Seasons::Current() {
  auto now = base::Clock::UtcNow();
  for (auto& season : MasterDataCollection::seasonMaster.All()) {
    if (season.startAt <= now && now <= season.endAt) return &season;
  }
  return nullptr;
}

void Seasons::Add(int64_t seasonId, int64_t circleId,
                  const Dictionary<int64_t, int64_t>& contributions) const {
  if (contributions.empty()) return;
  database_.Change([&] {
    auto ranking = rankings_.Find(seasonId).value_or(Ranking{});
    auto score = FindBy(ranking.Scores, &Score::CircleId, circleId);
    if (!score) ranking.Scores.push_back(score = Score{.CircleId = circleId});
    for (auto& [userId, contribution] : contributions) {
      score->Contribution += contribution;
      if (std::ranges::find(score->UserIds, userId) == score->UserIds.end()) score->UserIds.push_back(userId);
    }
    rankings_.Put(seasonId, ranking);
  });
}

List<Ref<RewardInfo>> Seasons::TakeRewards(int64_t userId, const Possessions& possessions) const {
  auto rewards = List<Ref<RewardInfo>>::Empty();
  auto* season = LastEnded();
  if (!season) return rewards;
  return database_.Change([&] {
    // Within the change, or two calls at once would both be paid.
    if (rewarded_.Find(userId) == season->id) return rewards;
    rewarded_.Put(userId, season->id);
    auto ranking = rankings_.Find(season->id).value_or(Ranking{});
    std::vector<Gift> gifts;
    for (auto& score : ranking.Scores) {
      if (std::ranges::find(score->UserIds, userId) == score->UserIds.end()) continue;
      auto better = std::ranges::count_if(
          ranking.Scores, [&](auto& other) { return other->Contribution > score->Contribution; });
      std::ranges::copy(GiftsFor(season->seasonRewardGroupId, better + 1), std::back_inserter(gifts));
    }
    return gifts.empty() ? rewards : possessions.Give(userId, gifts);
  });
}

void RegisterCheckin(Services& services, const Seasons& seasons, const Possessions& possessions) {
  services.On(ICheckinService::CheckinAsync,
              [&](const Caller& caller) { return seasons.TakeRewards(caller.userId, possessions); });
}

}
