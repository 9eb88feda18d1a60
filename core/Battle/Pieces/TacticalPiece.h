#pragma once

#include "core/Battle/Pieces/BlockerPiece.h"
#include "core/Master/Cards.h"

namespace Battle {

// A tactics card on the field: it stands where units can't be summoned, blocks and has passive skills, but
// never attacks.
class TacticalPiece : public BlockerPiece {
public:
  int32_t SummonCost = 0;
  std::unique_ptr<Battle::ActiveSkill> ActiveSkill;
  int64_t ActorNumber = -1; // the member who owns it

  static std::unique_ptr<TacticalPiece> Read(int64_t id);
  explicit TacticalPiece(const TacticsCardObzekt::Obzekt& row);

  bool IsCanAttack() override { return false; }
  void Summon(Coord zone);
};

}
