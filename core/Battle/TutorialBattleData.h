#pragma once

// The first battle of a new player is scripted: the script blocks the player's touches, halts the world, and
// acts for two members, the companions. What those do goes through the hub like everybody's commands.

#include <cstdint>

#include "base/Enum.h"
#include "core/Battle/Field/Place.h"

namespace Battle {

class BattleData;
class Unit;

ENUM(TutorialBattleState, None, Start, SummonFront, SummonFrontWait, SummonRearguard, SummonRearguardWait,
     SummonNPCText, SummonNPC1, SummonNPC2, AttackStartText, AttackMove, SkillPlayText, SkillUse,
     SkillLinkNPC, SkillEnd, End)

class TutorialBattleData {
public:
  // The companions' user ids.
  static constexpr int64_t Companion1 = -1, Companion2 = -2;
  // Where the player summons the first and the second unit, and where the companions summon theirs.
  static constexpr Coord FrontZone{4, 5}, RearZone{6, 5}, Companion1Zone{6, 7}, Companion2Zone{2, 7};

  // Nothing happens in any other battle: the state stays None.
  void Begin(BattleData& battle);

  TutorialBattleState CurrentState() const { return currentState; }
  bool IsNotInput = false;  // touches are ignored, and EndUpdate counts
  bool IsNotUpdate = false; // only inputs and the chain skill go on
  int32_t Tick = 0;         // since the state began

  void NextState(TutorialBattleState state);
  // One played tick.
  void EndUpdate();
  // A unit was summoned.
  void OnSummon();
  // A first summon has been presented.
  void OnFirstSummonEnd();

private:
  const Unit* UnitOf(int64_t memberId) const;
  // To that zone, or to the first other one that takes the unit.
  void Summon(int64_t memberId, Coord place);
  void SendStamp(int64_t memberId, int64_t stampId);
  void Join(int64_t memberId, int64_t stampId);

  BattleData* battle_ = nullptr;
  TutorialBattleState currentState = TutorialBattleState::None;
};

}
