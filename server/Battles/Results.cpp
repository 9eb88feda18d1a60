#include "server/Battles/Results.h"

#include <algorithm>

#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Players/Experience.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using BattleRow = BattleObzekt::Obzekt;

// How far the tutorial is once its battle has been fought.
constexpr int32_t LessonProgress = 30;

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

// The best score first.
void Rank(List<Ref<UserRankingInfo>>& ranking, const UserSimulationData& outcome) {
  std::ranges::sort(ranking, {}, [&](auto& player) {
    auto tally = FindBy(outcome.UserData, &UserResultData::UserID, player->UserId);
    return std::pair(tally ? -tally->Score : 0, player->UserId);
  });
  for (int32_t place = 0; auto& player : ranking) player->Ranking = ++place;
}

}

Results::Prize Results::PrizeOf(const BattleRow& row, const UserSimulationData& outcome) {
  if (outcome.IsWin) return {row.winExp, row.baseContribution, row.winRewardGroupId, row.winRewardCount};
  // The time was up before the enemies were through.
  if (outcome.RemainingLife > 0) return {row.drawExp, 0, row.drawRewardGroupId, row.drawRewardCount};
  return {};
}

std::map<int64_t, BattleResultData> Results::Settle(const BattleRoom& room,
                                                    const UserSimulationData& outcome) {
  auto* row = MasterDataCollection::FindBattle(room.battle.BattleId);
  if (!row) throw Refusal(NotFound, "バトルが見つかりません。");
  return database_.Change([&] {
    auto prize = PrizeOf(*row, outcome);
    BattleResultData shared{.Grade = GradeOf(*row, outcome.TotalScore),
                            .TotalScore = outcome.TotalScore,
                            .Ranking = List<Ref<UserRankingInfo>>::Empty()};
    for (auto& member : room.Members()) {
      if (room.IsLesson() && !CompleteLesson(member.info.UserId)) prize = {};
      auto player = GiveExp(member.info, prize.exp);
      // Helpers from other circles have no place in this one's list.
      if (member.circleId == room.circleId) player.Contribution = prize.contribution;
      shared.Ranking.push_back(player);
    }
    if (!room.IsLesson()) AdvanceRaid(room, outcome, shared);
    Rank(shared.Ranking, outcome);
    if (!shared.Ranking.empty()) shared.MvpUserId = shared.Ranking[0]->UserId;

    std::map<int64_t, BattleResultData> results;
    for (auto& member : room.Members()) {
      auto& result = results[member.info.UserId] = shared;
      result.Rewards = GiveRewards(member.info.UserId, prize);
    }
    return results;
  });
}

bool Results::CompleteLesson(int64_t userId) {
  if (players_.Get(userId).Info->UserPropertyInfo->TutorialProgress >= LessonProgress) return false;
  players_.Change(userId,
                  [](Player& player) { player.Info->UserPropertyInfo->TutorialProgress = LessonProgress; });
  return true;
}

UserRankingInfo Results::GiveExp(const RoomMember& member, int64_t exp) {
  UserRankingInfo ranking{.UserId = member.UserId, .Name = member.Name, .Exp = exp};
  players_.Change(member.UserId, [&](Player& player) {
    auto& counters = *player.Info->UserPropertyInfo;
    ranking.BeforeRank = counters.Rank;
    ranking.RankUpDescription = AddExp(counters, exp);
    ranking.CurrentRank = counters.Rank;
  });
  return ranking;
}

List<Ref<ResultRewardInfo>> Results::GiveRewards(int64_t userId, const Prize& prize) {
  auto rewards = List<Ref<ResultRewardInfo>>::Empty();
  for (auto& given : possessions_.Give(userId, DrawRewards(prize.rewardGroupId, prize.rewardCount))) {
    if (auto kind = base::ParseEnum<ResultRewardContentType>(base::EnumName(given->ContentType)))
      rewards.push_back(ResultRewardInfo{*kind, given->ContentId, given->ContentQuantity});
  }
  return rewards;
}

void Results::AdvanceRaid(const BattleRoom& room, const UserSimulationData& outcome,
                          BattleResultData& result) {
  Dictionary<int64_t, int64_t> contributions;
  for (auto& player : result.Ranking) {
    if (player->Contribution > 0) contributions[player->UserId] = player->Contribution;
  }
  result.MaxBossHp = room.BossMaxHp();
  result.BeforeBossHp = room.Data()->CurrentBoosHp;
  // A defeat tells 0 of a boss that was not seen, or does not walk: it keeps what it had.
  bool isUnharmed = !outcome.IsWin && outcome.BossHp <= 0;
  result.BossHp = isUnharmed ? result.BeforeBossHp : std::min<int64_t>(result.BeforeBossHp, outcome.BossHp);
  // The raid loses the share of its gauge that was struck off this battle's.
  auto struck = result.BeforeBossHp - result.BossHp;
  auto damage = result.MaxBossHp > 0 ? struck * Raids::BossMaxHp(room.battle) / result.MaxBossHp : 0;
  raids_.Finish(room.circleId, room.battle, outcome.IsWin, damage, contributions);
}

}
