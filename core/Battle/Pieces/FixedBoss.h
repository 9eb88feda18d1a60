#pragma once

#include <string>

#include "core/Battle/Pieces/Enemy.h"

namespace Battle {

class BattleData;

// A boss that does not move, together with the groups that it gives the zones around it.
class FixedBoss {
public:
  Held<ImmotileEnemy*> BossEnemy = nullptr;
  // "N", "A" or "B" for each zone, row by row.
  std::vector<std::string> ZoneData;

  // The boss's piece joins the battle. It is none when its row is missing.
  static std::unique_ptr<FixedBoss> Read(BattleData& battle, int32_t id, int32_t zoneSizeX,
                                         int32_t zoneSizeY);
};

}
