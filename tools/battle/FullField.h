#pragma once

#include "core/Battle/Lockstep/StandIn.h"

namespace battle {

using namespace Battle;

// A battle at its fullest, for measuring: 24 units of three members and 60 enemies, all on the field and none
// of them falling, with their statuses, triggers and skills.
class FullField : public StandIn {
public:
  FullField();
  void Tick(int ticks);
  std::size_t Pieces() const { return battle->ActivePiece.size(); }
};

}
