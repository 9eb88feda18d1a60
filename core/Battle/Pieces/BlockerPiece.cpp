/*
 * Frees blocked pieces, on demand or when the blocker dies.
 */
#include "core/Battle/Pieces/BlockerPiece.h"

namespace Battle {

void BlockerPiece::Unblock() {
  for (auto* piece : BlockTarget) piece->Unblocked();
  BlockTarget.clear();
}

void BlockerPiece::Dead() {
  Piece::Dead();
  Unblock();
}

}
