#pragma once

#include "tools/battle/StandIn.h"

namespace battle {

// A battle at its fullest, for measuring: 24 units of three members and 60 enemies, all on the field and none
// of them falling, with their statuses, triggers and skills.
class FullField : public StandIn {
public:
  FullField();
  void Tick(int ticks);
  std::size_t Pieces();
};

}
