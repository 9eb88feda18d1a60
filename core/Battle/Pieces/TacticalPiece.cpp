/*
 * Makes a blocking piece from a tactics card's row and puts it on a zone. Reading leaves Hp at 0,
 * so the piece counts as dead until Summon.
 */
#include "core/Battle/Pieces/TacticalPiece.h"

#include "core/Battle/Field/Zone.h"
#include "core/Battle/Found.h"
#include "core/Battle/Texts.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::unique_ptr<TacticalPiece> TacticalPiece::Read(int64_t id) {
  auto* row = Found(Vorn::MasterDataCollection::FindTacticsCard(id), "Tactical", id);
  return row ? std::make_unique<TacticalPiece>(*row) : nullptr;
}

TacticalPiece::TacticalPiece(const TacticsCardObzekt::Obzekt& row) {
  PieceType = Type::TactialPiece;
  ModelName = row.modelName;
  移動種別 = ToEnum(row.moveType, MoveType::Walk);
  Name = row.name;
  MaxHp = row.maxHp;
  Atk = row.attack;
  Def = row.defense;
  BlockRange = RangeData::Read(row.blockRangeDataId);
  for (int64_t id : row.PassiveSkillIds()) AddPassiveSkill(id, 1);
  SummonCost = row.summonCost;
}

// Unlike Unit::Summon, this restores full hit points and resets the passive skills every time,
// even for a piece that is still alive.
void TacticalPiece::Summon(Coord zone) {
  IsRetire = IsHaraKiri = false;
  Hp = MaxHp;
  for (auto& skill : PassiveSkills) skill.ActiveSkill.Reset();
  CurrentZoneCoord = zone;
  CurrentPosition = SourcePosition = Zone::ToVector2(zone);
}

}
