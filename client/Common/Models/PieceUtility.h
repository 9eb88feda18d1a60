#pragma once

#include "base/Text.h"
#include "core/Battle/Pieces/Piece.h"

namespace Vorn {

// What screens call a unit's class and alignment. Absent for a value that has no name.
struct PieceUtility {
  static base::Text GetClassString(Battle::Piece::ClassType type);
  // By the number in the card's row.
  static base::Text GetAlignmentString(int32_t alignment);
};

}
