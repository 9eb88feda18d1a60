#include "server/Battles/Results.h"

#include <algorithm>

#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using BattleRow = BattleObzekt::Obzekt;

// How far the tutorial is once its battle has been fought.
constexpr int32_t LessonProgress = 30;

// What one member gets out of the end that the battle has taken.
struct Outcome {
  int64_t exp = 0, contribution = 0;
  int64_t rewardGroupId = 0;
  int32_t rewardCount = 0;
};

Outcome OutcomeOf(const BattleRow& row, const UserSimulationData& summary) {
  if (summary.IsWin) return {row.winExp, row.baseContribution, row.winRewardGroupId, row.winRewardCount};
  // The time was up before the enemies were through.
  if (summary.RemainingLife > 0) return {row.drawExp, 0, row.drawRewardGroupId, row.drawRewardCount};
  return {};
}

ResultGrade GradeOf(const BattleRow& row, int64_t score) {
  if (score >= row.scoreBorderS) return ResultGrade::GradeS;
  if (score >= row.scoreBorderA) return ResultGrade::GradeA;
  return score >= row.scoreBorderB ? ResultGrade::GradeB : ResultGrade::GradeC;
}

std::vector<Gift> DrawRewards(int64_t groupId, int32_t count) {
  std::vector<const BattleRewardObzekt::Obzekt*> rows;
  int64_t all = 0;
  for (auto& row : MasterDataCollection::GetAllBattleRewardInfo()) {
    if (row.groupId != groupId || row.weight <= 0) continue;
    rows.push_back(&row);
    all += row.weight;
  }
  std::vector<Gift> gifts;
  for (; count > 0 && all > 0; --count) {
    auto place = base::Random::Between(int64_t(0), all);
    auto drawn = std::ranges::find_if(rows, [&](auto* row) { return (place -= row->weight) < 0; });
    auto kind = base::ParseEnum<RewardContentType>((*drawn)->contentType);
    if (kind) gifts.push_back({*kind, (*drawn)->contentId, (*drawn)->contentQuantity});
  }
  return gifts;
}

// Raises the player's rank when the experience is there; tells what the new rank brings.
Text AddExp(UserPropertyInfo& counters, int64_t exp) {
  counters.Exp += exp;
  Text description;
  for (auto& row : MasterDataCollection::GetAllUserExpTables()) {
    if (row.expMin > counters.Exp || row.rank <= counters.Rank) continue;
    counters.Rank = row.rank;
    description = row.description1;
  }
  return description;
}

}

std::map<int64_t, BattleResultData> Results::Settle(const BattleRoom& room,
                                                    const UserSimulationData& summary) const {
  auto* row = MasterDataCollection::FindBattle(room.battle.BattleId);
  if (!row) throw Refusal(NotFound, "バトルが見つかりません。");
  auto outcome = OutcomeOf(*row, summary);
  auto scoreOf = [&](int64_t userId) {
    auto tally = FindBy(summary.UserData, &UserResultData::UserID, userId);
    return tally ? tally->Score : 0;
  };

  return database_.Change([&] {
    auto before = room.circleId ? raids_.Get(room.circleId) : Raid{};
    BattleResultData shared{.Grade = GradeOf(*row, summary.TotalScore),
                            .TotalScore = summary.TotalScore,
                            .Ranking = List<Ref<UserRankingInfo>>::Empty(),
                            .BossHp = summary.BossHp,
                            .BeforeBossHp = before.BossHp};
    Dictionary<int64_t, int64_t> contributions;
    if (!room.circleId) {
      players_.Change(room.members[0].info->UserId, [&](Player& player) {
        auto& progress = player.Info->UserPropertyInfo->TutorialProgress;
        // Whoever fights it again learns, but earns nothing.
        if (progress >= LessonProgress) outcome = {};
        progress = std::max(progress, LessonProgress);
      });
    }
    for (auto& member : room.members) {
      UserRankingInfo ranking{.UserId = member.info->UserId,
                              .Name = member.info->Name,
                              .Exp = outcome.exp,
                              .Contribution = outcome.contribution};
      players_.Change(ranking.UserId, [&](Player& player) {
        auto& counters = *player.Info->UserPropertyInfo;
        ranking.BeforeRank = counters.Rank;
        ranking.RankUpDescription = AddExp(counters, outcome.exp);
        ranking.CurrentRank = counters.Rank;
      });
      shared.Ranking.push_back(ranking);
      if (member.circleId == room.circleId && outcome.contribution)
        contributions[ranking.UserId] = outcome.contribution;
    }
    std::ranges::sort(shared.Ranking, std::greater<>(),
                      [&](auto& player) { return scoreOf(player->UserId); });
    for (int32_t place = 0; auto& player : shared.Ranking) player->Ranking = ++place;
    shared.MvpUserId = shared.Ranking[0]->UserId;
    if (room.circleId)
      raids_.Finish(room.circleId, room.battle, summary.IsWin, summary.BossHp, contributions);

    std::map<int64_t, BattleResultData> results;
    for (auto& member : room.members) {
      auto& result = results[member.info->UserId] = shared;
      result.Rewards = List<Ref<ResultRewardInfo>>::Empty();
      auto gifts = DrawRewards(outcome.rewardGroupId, outcome.rewardCount);
      for (auto& given : possessions_.Give(member.info->UserId, gifts)) {
        // The first seven kinds are the same in both lists.
        auto kind = base::ParseEnum<ResultRewardContentType>(base::EnumName(given->ContentType));
        result.Rewards.push_back(ResultRewardInfo{kind.value_or(ResultRewardContentType::Item),
                                                  given->ContentId, given->ContentQuantity});
      }
    }
    return results;
  });
}

}
