// Victory, defeat, the next wave, and what the members have done for it.

#include <algorithm>
#include <cmath>

#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"

namespace Battle {

void BattleData::ConditonCheck() {
  if (IsEnd()) return;
  // Defeat first: a boss that gets through as the last enemy has won.
  if (LifeCount() < 1 || CurrentWave->IsTimeUp())
    Condition = BattleCondition::Lose;
  else if (!CurrentWave->IsAllEnemyDead())
    return;
  else if (Operation->NextWave())
    ChangeWave();
  else
    Condition = BattleCondition::Win;
  // Whoever was summoned in the wave's last tick isn't presented: the halt would hold up the next one.
  表示更新が必要な方々.初召喚される方.clear();
}

void BattleData::ChangeWave() {
  FieldReset();
  CurrentWave = Operation->GetCurrentWave(*this);
  CombatZoneSetup();
  CountEnemies();
  PinchElapsedTick = PinchActivationTick;
  表示更新が必要な方々.マップ再生成 = true;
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

int32_t BattleData::HaltedTicks() const {
  int32_t ticks = std::max(SkillCombo::コンボ終了停止時間 - SkillCombo.endFreezeCount, 0);
  // The next first summon is presented as soon as the end of a chain is over.
  bool isNext = !FirstSummon.IsStart && !表示更新が必要な方々.初召喚される方.empty();
  return ticks + (isNext ? FirstSummon::初召喚待機時間 + 1 : FirstSummon.RemainingTicks());
}

std::optional<int32_t> BattleData::PresentFirstSummon() {
  auto& waiting = 表示更新が必要な方々.初召喚される方;
  if (waiting.empty()) return {};
  FirstSummon.Start();
  int32_t id = waiting.front();
  waiting.pop_front();
  return id;
}

void BattleData::CreditDefeat(const Piece& enemy) {
  auto* finisher = FindUnit(enemy.FinisherId);
  // One that holds its ground has no score of its own.
  auto* walker = dynamic_cast<const Enemy*>(&enemy);
  if (finisher && finisher->ScoreType != Zone::ScoreType::None && !(walker && walker->IsBoss)) {
    float base = walker ? float(int64_t(walker->BaseScore) * int32_t(finisher->ScoreType)) : 0;
    auto score = ToWhole<int32_t>((float(ShownCombo()) * 0.01f + 1) * base);
    BattleScore = ToWhole<int32_t>(double(BattleScore) + score);
    IncrementDestroyCount(finisher->MemberId);
    AddScore(finisher->MemberId, score);
  }
  ++DestroyComboCount;
}

VORN::UserSimulationData BattleData::Summary() const {
  // A boss that falls as the battle is lost isn't beaten: a defeat with 0 tells that no boss was seen.
  int32_t leastBossHp = IsBoss() && Condition == BattleCondition::Lose ? 1 : 0;
  VORN::UserSimulationData summary{
      .IsWin = Condition == BattleCondition::Win,
      .BossHp = std::max(BossHp(), leastBossHp),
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
