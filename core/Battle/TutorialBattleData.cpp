/*
 * Leads a tutorial battle through its script, state by state. Entering a state sets the locks on
 * input and on the battle's progress, restarts the tick count and does the state's opening work.
 * Ticks, reported summonings and their ends then move the script on. The companions act by
 * queueing input commands, not by changing the field directly.
 */
#include "core/Battle/TutorialBattleData.h"

#include <algorithm>

#include "core/Battle/BattleData.h"
#include "core/Master/NamedRows.h"

namespace Battle {

using enum TutorialBattleState;

namespace {

// A command can be lost with the connection: the scripted members ask again.
constexpr int32_t askAgainTick = 45;

struct Mode {
  bool isNotInput, isNotUpdate;
};

// A state that isn't named here gets both locks, as the ones that show text do.
Mode ModeOf(TutorialBattleState state) {
  switch (state) {
  case SummonFront:
  case SummonRearguard:
  case SkillUse: return {false, true};
  case Start:
  case AttackMove:
  case SkillEnd:
  case End: return {true, false};
  default: return {true, true};
  }
}

}

void TutorialBattleData::Begin(BattleData& battle) {
  // Only a pointer is kept, so the battle must outlive its use here.
  battle_ = &battle;
  NextState(Start);
}

void TutorialBattleData::NextState(TutorialBattleState state) {
  if (!battle_) return;
  currentState = state;
  // Everything is set before the switch, because a case there may move on to another state at
  // once. That inner call sets it all again, so nothing may follow it.
  Tick = 0;
  auto mode = ModeOf(state);
  IsNotInput = mode.isNotInput;
  IsNotUpdate = mode.isNotUpdate;
  switch (state) {
  case SummonFront:
    for (int64_t member : {battle_->SelfId, Companion1, Companion2}) {
      // A member without an entry is passed over.
      if (auto* resources = battle_->SummonResourcesCount.Find(member)) *resources = 99999;
    }
    break;
  // The next unit is presented at once.
  case SummonRearguard: battle_->AppearranceElapsedTick = BattleData::AppearranceNecessaryTick; break;
  case SummonNPC1:
    // Without a unit no summoning would ever be reported and the script would stand still. If both
    // companions lack one, it goes straight on to AttackStartText.
    if (!UnitOf(Companion1)) return NextState(SummonNPC2);
    Summon(Companion1, Companion1Zone);
    SendStamp(Companion1, Vorn::NamedRows::Summon1Stamp);
    break;
  case SummonNPC2:
    if (!UnitOf(Companion2)) return NextState(AttackStartText);
    break;
  case SkillPlayText:
    for (int64_t member : battle_->MemberIds) {
      battle_->RecoverySkillGauge(member, BattleData::MaxSkillGaugeValue);
    }
    break;
  default: break;
  }
}

void TutorialBattleData::EndUpdate() {
  ++Tick;
  switch (currentState) {
  case Start:
    if (Tick > 250) NextState(SummonFront);
    break;
  case SummonNPC1:
    if (Tick % askAgainTick == 0) Summon(Companion1, Companion1Zone);
    break;
  case SummonNPC2:
    // Tries at ticks 15, 60, 105 and so on, until OnSummon ends the state. The stamp is sent with
    // the first try only.
    if (Tick % askAgainTick == 15) Summon(Companion2, Companion2Zone);
    if (Tick == 15) SendStamp(Companion2, Vorn::NamedRows::Summon2Stamp);
    break;
  case AttackMove:
    if (Tick > 270) NextState(SkillPlayText);
    break;
  case SkillLinkNPC:
    if (Tick == 10) Join(Companion1, Vorn::NamedRows::Join1Stamp);
    if (Tick == 30) Join(Companion2, Vorn::NamedRows::Join2Stamp);
    break;
  default: break;
  }
}

// The state alone decides what a summoning means, not whose it was. During the companions' turns a
// second call for the same summoning would skip a step.
void TutorialBattleData::OnSummon() {
  switch (currentState) {
  case SummonFront: return NextState(SummonFrontWait);
  case SummonRearguard: return NextState(SummonRearguardWait);
  case SummonNPC1: return NextState(SummonNPC2);
  case SummonNPC2: return NextState(AttackStartText);
  default: return;
  }
}

void TutorialBattleData::OnFirstSummonEnd() {
  if (currentState == SummonFrontWait) return NextState(SummonRearguard);
  if (currentState == SummonRearguardWait) return NextState(SummonNPCText);
}

const Unit* TutorialBattleData::UnitOf(int64_t memberId) const {
  auto unit = std::ranges::find(battle_->Units, memberId, &Unit::MemberId);
  return unit == battle_->Units.end() ? nullptr : *unit;
}

void TutorialBattleData::Summon(int64_t memberId, Coord place) {
  // There must be a unit, as it is used unchecked below; NextState passes over the turn of a
  // companion that has none.
  auto* unit = UnitOf(memberId);
  auto& field = battle_->CombatZone;
  auto* zone = field->GetZone(place);
  if (!zone || !BattleData::IsFreeFor(*zone, *unit)) {
    // When the planned zone is missing or taken, the first free one in the field's order serves
    // instead. If none is free, nothing is queued, and EndUpdate tries again 45 ticks later.
    auto free = std::ranges::find_if(field->Zones(),
                                     [&](auto& other) { return BattleData::IsFreeFor(other, *unit); });
    if (free == field->Zones().end()) return;
    place = {free->X, free->Y};
  }
  battle_->入力管理.入力確定.push_back(召喚操作(unit->Id, place.x, place.y, Zone::ScoreType::None, memberId));
}

void TutorialBattleData::SendStamp(int64_t memberId, int64_t stampId) {
  if (battle_->Scene) battle_->Scene->ReceiveStamp(memberId, stampId);
}

void TutorialBattleData::Join(int64_t memberId, int64_t stampId) {
  auto* unit = UnitOf(memberId);
  // A companion without a unit stays out of the chain and sends no stamp either.
  if (!unit) return;
  battle_->入力管理.入力確定.push_back(連携参加(unit->Id, memberId, memberId));
  SendStamp(memberId, stampId);
}

}
