// Who is reached by an attack, a block or a skill.

#include <algorithm>

#include "core/Battle/BattleData.h"

namespace Battle {

namespace {

// The zone that an offset names for a piece that faces that way.
Coord Turned(const Zone& from, Coord offset, Piece::DirectionType direction) {
  using enum Piece::DirectionType;
  // Offsets are written for a piece that faces up, and the other cases turn them clockwise. From
  // zone (3, 3), the offset {1, 2} gives (4, 5) for Up, (5, 2) for Right, (2, 1) for Down and (1,
  // 4) for Left.
  switch (direction) {
  case Right: return {from.X + offset.y, from.Y - offset.x};
  case Down: return {from.X - offset.x, from.Y - offset.y};
  case Left: return {from.X - offset.y, from.Y + offset.x};
  default: return {from.X + offset.x, from.Y + offset.y};
  }
}

}

// The order of RelativeZones is the priority when PickCount allows fewer targets than are in
// reach. The result refers to picked_, which the overload for zone groups refills too, so use it
// before the next pick.
const BattleData::Targets& BattleData::PickTarget(const Zone* current, const RangeData* rangeData,
                                                  Piece::DirectionType direction) {
  picked_.clear();
  if (!current || !rangeData) return picked_;
  // The tutorial's chain strikes every enemy.
  if (TutorialBattleData.CurrentState() == TutorialBattleState::SkillLinkNPC) {
    std::ranges::copy_if(ActivePiece, std::back_inserter(picked_),
                         [](auto* piece) { return piece->PieceType == Piece::Type::Enemy; });
    return picked_;
  }

  // A negative PickCount becomes 0 first; converted as it is, it would turn into a huge limit.
  auto limit = std::size_t(std::max(rangeData->PickCount, 0));
  Piece* boss = FixedBoss && !FixedBoss->BossEnemy->IsRetire ? FixedBoss->BossEnemy.get() : nullptr;
  for (auto offset : rangeData->RelativeZones) {
    auto* zone = CombatZone->GetZone(Turned(*current, offset, direction));
    if (!zone) continue;
    // Several strongpoint zones may lie in range, and the count keeps the boss from being entered
    // once for each.
    if (zone->IsBossStrongpoint && boss && !std::ranges::count(picked_, boss)) picked_.push_back(boss);
    for (auto* piece : zone->Pieces) {
      if (PickTarget(*piece, rangeData->PickType)) picked_.push_back(piece);
    }
    // The limit is tested after a whole zone: with a limit of 2, zones holding 1 and 3 matches
    // give 4 entries, and the resize keeps the first 2.
    if (picked_.size() >= limit) break;
  }
  if (picked_.size() > limit) picked_.resize(limit);
  return picked_;
}

// Takes every match in the group's zones; of rangeData only PickType matters here, not PickCount
// or RelativeZones.
const BattleData::Targets& BattleData::PickTarget(Zone::GroupType groupType, const RangeData* rangeData) {
  picked_.clear();
  if (!rangeData) return picked_;
  for (auto& zone : CombatZone->GetZones(groupType)) {
    for (auto* piece : zone.Pieces) {
      if (PickTarget(*piece, rangeData->PickType)) picked_.push_back(piece);
    }
  }
  return picked_;
}

bool BattleData::PickTarget(const Piece& target, SearchFilterType searchFilterType) {
  using enum Piece::Type;
  auto type = target.PieceType;
  switch (searchFilterType) {
  case SearchFilterType::Piece: return true;
  case SearchFilterType::Enemy: return type == Enemy;
  case SearchFilterType::Enemy_Walk: return type == Enemy && target.移動種別 == Piece::MoveType::Walk;
  case SearchFilterType::Enemy_Flay: return type == Enemy && target.移動種別 == Piece::MoveType::Fly;
  case SearchFilterType::Player: return type == Unit || type == TactialPiece;
  case SearchFilterType::Unit: return type == Unit;
  case SearchFilterType::Tactical: return type == TactialPiece;
  default: return false;
  }
}

}
