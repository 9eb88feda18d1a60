#include "core/Battle/Lockstep/StandIn.h"

namespace Battle {

bool StandIn::Begin(BattleStart start) {
  BattleSeat::Turn turn(seat);
  入力管理::Create();
  表示更新が必要な方々::Create();
  Trigger管理::Create();
  start.scene = this;
  int64_t bossHp = start.data.CurrentBoosHp;
  if (!BattleData::Initialization(std::move(start))) return false;
  BattleData::BossSetup(bossHp);
  return true;
}

void StandIn::SetAnimatorSpeed(float) {
  auto& battle = *BattleData::Instance;
  if (isMarking) marks.push_back({battle.ProcessedTickCount, StateHash(battle)});
  if (battle.ProcessedTickCount == watchedTick) watched = StateOf(battle);
}

void StandIn::ResetDestroyComboCount() { BattleData::Instance->DestroyComboCount = shownCombo_ = 0; }

bool StandIn::Present() {
  auto& battle = *BattleData::Instance;
  auto& updates = *表示更新が必要な方々::Instance;
  if (battle.SkillCombo.IsEndFreeze()) {
    updates.コンボ.reset();
    return false;
  }
  if (battle.FirstSummon.IsStart) return false;
  if (updates.マップ再生成) AnnounceWave();
  if (!updates.初召喚される方.empty()) {
    battle.FirstSummon.Start();
    updates.初召喚される方.pop_front();
  }
  CreditDefeats();
  updates.使い終わった();
  return true;
}

void StandIn::CreditDefeats() {
  auto& battle = *BattleData::Instance;
  auto& updates = *表示更新が必要な方々::Instance;
  for (auto& damage : updates.ダメージを受けた方) {
    if (damage.致命傷) finishers_[damage.VictimId] = damage.Attacker.Id;
  }
  for (int32_t id : updates.死んだ方) {
    auto* piece = battle.GetPiece(id);
    if (piece->PieceType != Piece::Type::Enemy) continue;
    auto* finisher = battle.FindUnit(finishers_.contains(id) ? finishers_[id] : -1);
    // One that stands still is no Enemy and has no score.
    auto* enemy = dynamic_cast<Enemy*>(piece);
    if (finisher && enemy && !piece->IsBossEnemy()) battle.CreditDefeat(*enemy, *finisher, shownCombo_);
    shownCombo_ = battle.DestroyComboCount++;
  }
}

}
