/*
 * Holds two sets of records that cross in opposite directions. UserSimulationData, with its list
 * of UserResultData, goes up through BattleEndAsync; BattleResultData comes down through
 * OnToBattleResult with ranking and rewards. Packer writes each as an array in the order of
 * FIELDS, so that order is the wire format.
 */
#pragma once

// The end of a battle: every client reports what it saw, and the server answers with grade, ranking and
// rewards.

#include "core/Shared/Ref.h"
#include "core/Shared/WireTypes.h"

namespace VORN {

ENUM(ResultGrade, GradeS, GradeA, GradeB, GradeC)
ENUM(ResultRewardContentType, Item, Skin, CharacterCard, TacticsCard, Gem, Gold, GachaGem)

// One member's tally.
struct UserResultData {
  int64_t UserID = 0;
  int32_t DestroyCount = 0;
  int64_t Score = 0;
  int32_t PlacementCount = 0;
  FIELDS(UserID, DestroyCount, Score, PlacementCount)
};

struct UserSimulationData {
  // Never filled.
  Text Hash;
  bool IsWin = false;
  int32_t BossHp = 0;
  int32_t TotalScore = 0;
  int32_t RemainingLife = 0;
  int32_t Difficulty = 0;
  List<Ref<UserResultData>> UserData;
  int32_t MaxLife = 0;
  // Hash must keep place 0 of the array; without it IsWin would slide there from place 1.
  FIELDS(Hash, IsWin, BossHp, TotalScore, RemainingLife, Difficulty, UserData, MaxLife)
};

struct ResultRewardInfo {
  ResultRewardContentType ContentType = {};
  int64_t ContentId = 0;
  int32_t ContentQuantity = 0;
  FIELDS(ContentType, ContentId, ContentQuantity)
};

struct UserRankingInfo {
  int32_t Ranking = 0;
  int64_t UserId = 0;
  Text Name;
  // Gained in this battle.
  int64_t Exp = 0;
  int64_t Contribution = 0;
  int32_t BeforeRank = 0;
  int32_t CurrentRank = 0;
  Text RankUpDescription;
  FIELDS(Ranking, UserId, Name, Exp, Contribution, BeforeRank, CurrentRank, RankUpDescription)
};

// Boss HP and total score are 64 bits wide here, against 32 in UserSimulationData.
struct BattleResultData {
  int64_t MvpUserId = 0;
  ResultGrade Grade = {};
  int64_t TotalScore = 0;
  // Best first.
  List<Ref<UserRankingInfo>> Ranking;
  List<Ref<ResultRewardInfo>> Rewards;
  int64_t MaxBossHp = 0;
  int64_t BossHp = 0;
  int64_t BeforeBossHp = 0;
  FIELDS(MvpUserId, Grade, TotalScore, Ranking, Rewards, MaxBossHp, BossHp, BeforeBossHp)
};

}
