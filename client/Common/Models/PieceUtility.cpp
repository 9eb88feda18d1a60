/*
 * Gives the words that screens show, Japanese for a unit's class and English for its alignment,
 * where 1 is Chaos and 4 is Beyond; other values give a null text.
 */
#include "client/Common/Models/PieceUtility.h"

namespace Vorn {

base::Text PieceUtility::GetClassString(Battle::Piece::ClassType type) {
  using enum Battle::Piece::ClassType;
  switch (type) {
  case Fighter: return "速攻";
  case Attacker: return "強襲";
  case Guardian: return "守護";
  case FullForce: return "異能技";
  case Sniper: return "狙撃";
  case OverForce: return "異能術";
  default: return nullptr;
  }
}

base::Text PieceUtility::GetAlignmentString(int32_t alignment) {
  switch (alignment) {
  case 1: return "Chaos";
  case 2: return "Law";
  case 3: return "Human";
  case 4: return "Beyond";
  default: return nullptr;
  }
}

}
