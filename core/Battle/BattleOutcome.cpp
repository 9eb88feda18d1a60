// Victory, defeat, the next wave, and what the members have done for it.

#include <algorithm>
#include <cmath>

#include "core/Battle/BattleData.h"
#include "core/Battle/DisplayUpdates.h"
#include "core/Battle/Utility.h"

namespace Battle {

void BattleData::ConditonCheck() {
  if (IsEnd()) return;
  // Defeat first: a boss that gets through as the last enemy has won.
  if (LifeCount() < 1 || CurrentWave->IsTimeUp()) {
    Condition = BattleCondition::Lose;
  } else if (CurrentWave->IsAllEnemyDead()) {
    if (Operation->NextWave())
      ChangeWave();
    else
      Condition = BattleCondition::Win;
  }
}

void BattleData::ChangeWave() {
  FieldReset();
  CurrentWave = Operation->GetCurrentWave(*this);
  CombatZoneSetup();
  CountEnemies();
  PinchElapsedTick = PinchActivationTick;
  表示更新が必要な方々::Instance->マップ再生成 = true;
}

void BattleData::FieldReset() {
  for (auto* unit : Units) {
    if (unit->IsDead()) continue;
    int32_t refund = unit->Retreat(true);
    if (auto* resources = SummonResourcesCount.Find(unit->MemberId))
      *resources = Operation->ClampSummonCost(int64_t(*resources) + refund);
  }
  for (auto* piece : TacticalPieces) {
    if (!piece->IsDead()) piece->Dead();
  }
  for (auto& [member, resources] : SummonResourcesCount) {
    float kept = float(Operation->WaveCostRate) / 1000 * float(resources);
    resources = Operation->ClampSummonCost(int64_t(std::floor(kept)));
  }
  // The field may have to serve again, if the next one can't be read.
  for (auto* piece : ActivePiece) {
    if (auto* zone = ZoneUnder(*piece)) zone->Detach(*piece);
  }
  FixedBoss = nullptr;
  ActivePiece.clear();
  Enemies.clear();
  ImmotileEnemies.clear();
}

void BattleData::IncrementPlacementCount(int64_t userId) {
  if (auto* result = ResultData.Find(userId)) ++result->PlacementCount;
}

void BattleData::IncrementDestroyCount(int64_t userId) {
  if (auto* result = ResultData.Find(userId)) ++result->DestroyCount;
}

void BattleData::AddScore(int64_t userId, int64_t score) {
  if (auto* result = ResultData.Find(userId)) result->Score += score;
}

int32_t BattleData::CreditDefeat(const Enemy& enemy, const Unit& finisher, int32_t combo) {
  if (finisher.ScoreType == Zone::ScoreType::None) return 0;
  float base = float(int64_t(enemy.BaseScore) * int32_t(finisher.ScoreType));
  auto score = ToWhole<int32_t>((float(combo) * 0.01f + 1) * base);
  BattleScore = ToWhole<int32_t>(double(BattleScore) + score);
  IncrementDestroyCount(finisher.MemberId);
  AddScore(finisher.MemberId, score);
  return score;
}

VORN::UserSimulationData BattleData::Summary() const {
  VORN::UserSimulationData summary{
      .IsWin = Condition == BattleCondition::Win,
      // It leaves the field as the dead do, but nobody has beaten it.
      .BossHp = std::max(BossHp(), ArrivedBossHp),
      .TotalScore = BattleScore,
      .RemainingLife = LifeCount(),
      .Difficulty = int32_t(BattleDifficultyLevel),
      .UserData = base::List<VORN::Ref<VORN::UserResultData>>::Empty(),
      .MaxLife = MaxLife,
  };
  for (auto& [member, result] : ResultData) summary.UserData.push_back(result);
  return summary;
}

}
