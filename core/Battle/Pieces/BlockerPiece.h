#pragma once

#include "core/Battle/Pieces/Piece.h"

namespace Battle {

// The players' pieces stand in the enemies' way. What a piece blocks is chosen anew every tick; an enemy that
// one of two blockers lets go is free until the other's turn comes.
class BlockerPiece : public Piece {
public:
  std::optional<RangeData> BlockRange;
  std::vector<Piece*> BlockTarget;

  bool IsCanBlock() { return !IsDead() && !IsMove(); }
  void Unblock();
  void Dead() override;
};

}
