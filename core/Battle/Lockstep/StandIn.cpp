/*
 * Plays a battle without a screen; Begin must have succeeded before Present may be called.
 */
#include "core/Battle/Lockstep/StandIn.h"

namespace Battle {

bool StandIn::Begin(BattleStart start) {
  start.scene = this;
  battle = BattleData::Make(start);
  if (battle) battle->BossStartHpSetup(start.data.CurrentBoosHp);
  return battle != nullptr;
}

void StandIn::SetAnimatorSpeed(float) {
  if (isMarking) marks.push_back({battle->ProcessedTickCount, StateHash(*battle)});
  if (battle->ProcessedTickCount == watchedTick) watched = StateOf(*battle);
}

bool StandIn::Present() {
  // The updates stay untouched during a halt and are handled by the first call after it.
  if (battle->IsHalted()) return false;
  auto& updates = battle->表示更新が必要な方々;
  if (updates.マップ再生成) AnnounceWave();
  battle->PresentFirstSummon();
  for (int32_t id : updates.死んだ方) {
    auto* piece = battle->GetPiece(id);
    // Other dead pieces bring no credit.
    if (piece->PieceType == Piece::Type::Enemy) battle->CreditDefeat(*piece);
  }
  updates.使い終わった();
  return true;
}

}
