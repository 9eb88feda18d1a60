#pragma once

// What members do in a battle. Nothing happens where it was tapped: the command goes to the server, which
// numbers it, stamps it with a time and sends it to every member, the sender too; only then, in the tick of
// that time, all of them apply it. A client leaves SequenceNo and Time at zero. Pieces go by the ids that
// every client gives them alike.

#include "core/Shared/Ref.h"
#include "core/Shared/WireTypes.h"

namespace VORN {

// The same numbers as the kinds have in the union.
ENUM(BattleCommandType, SummonUnit, SummonTactical, UseUnitSkill, JoinCombinationSkill, Retreat, HaraKiri)

struct CommandSummonUnit;
struct CommandSummonTactical;
struct CommandUseUnitSkill;
struct CommandJoinSkillCombination;
struct CommandRetreat;
struct CommandHaraKiri;

struct BattleCommandBase {
  int64_t UserId = 0;
  int32_t SequenceNo = 0;
  DateTime Time;
  BattleCommandType Type = {};

  BattleCommandBase() = default;
  explicit BattleCommandBase(BattleCommandType type) : Type(type) {}
  virtual ~BattleCommandBase() = default;
  UNION(BattleCommandBase, CommandSummonUnit, CommandSummonTactical, CommandUseUnitSkill,
        CommandJoinSkillCombination, CommandRetreat, CommandHaraKiri)
  FIELDS(UserId, SequenceNo, Time, Type)
};

struct CommandSummonUnit : BattleCommandBase {
  int32_t UnitId = 0;
  int32_t PosX = 0;
  int32_t PosY = 0;
  // How good the zone is for the unit, from 0 to 3; its kills score by it.
  int32_t ScoreType = 0;

  CommandSummonUnit() = default;
  CommandSummonUnit(int32_t unitId, int32_t x, int32_t y, int32_t scoreType)
      : BattleCommandBase(BattleCommandType::SummonUnit), UnitId(unitId), PosX(x), PosY(y),
        ScoreType(scoreType) {}
  BASE(BattleCommandBase)
  FIELDS(UnitId, PosX, PosY, ScoreType)
};

struct CommandSummonTactical : BattleCommandBase {
  int32_t TacticalId = 0;
  int32_t PosX = 0;
  int32_t PosY = 0;

  CommandSummonTactical() = default;
  CommandSummonTactical(int32_t tacticalId, int32_t x, int32_t y)
      : BattleCommandBase(BattleCommandType::SummonTactical), TacticalId(tacticalId), PosX(x), PosY(y) {}
  BASE(BattleCommandBase)
  FIELDS(TacticalId, PosX, PosY)
};

struct CommandUseUnitSkill : BattleCommandBase {
  int32_t UnitId = 0;

  CommandUseUnitSkill() = default;
  explicit CommandUseUnitSkill(int32_t unitId)
      : BattleCommandBase(BattleCommandType::UseUnitSkill), UnitId(unitId) {}
  BASE(BattleCommandBase)
  FIELDS(UnitId)
};

// Who joins is the sender; PlayerId stays 0.
struct CommandJoinSkillCombination : BattleCommandBase {
  int32_t UnitId = 0;
  int32_t PlayerId = 0;

  CommandJoinSkillCombination() = default;
  CommandJoinSkillCombination(int32_t unitId, int32_t playerId)
      : BattleCommandBase(BattleCommandType::JoinCombinationSkill), UnitId(unitId), PlayerId(playerId) {}
  BASE(BattleCommandBase)
  FIELDS(UnitId, PlayerId)
};

struct CommandRetreat : BattleCommandBase {
  int32_t UnitId = 0;

  CommandRetreat() = default;
  explicit CommandRetreat(int32_t unitId) : BattleCommandBase(BattleCommandType::Retreat), UnitId(unitId) {}
  BASE(BattleCommandBase)
  FIELDS(UnitId)
};

struct CommandHaraKiri : BattleCommandBase {
  int32_t UnitId = 0;

  CommandHaraKiri() = default;
  explicit CommandHaraKiri(int32_t unitId) : BattleCommandBase(BattleCommandType::HaraKiri), UnitId(unitId) {}
  BASE(BattleCommandBase)
  FIELDS(UnitId)
};

}
