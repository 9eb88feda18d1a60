#pragma once

// The ground that is fought on. Grid texts are read row by row: cells parted by ",", rows by "/", cell (0, 0)
// first.

#include "core/Master/Table.h"

// The zones of a grid: what each is, and whether a unit can be summoned there.
struct CombatZoneObzekt {
  struct Obzekt {
    int64_t id = 0;
    int32_t sizeX = 0, sizeY = 0;
    base::Text zone;          // a kind with its direction or shape: "N", "E", "S←", "A┌", "B1"
    base::Text placementData; // summoning and score class: "F_N", "N_C"
    int32_t startSummonResources = 0, summonResourcesRecovery = 0, summonResourcesRecoveryInterval = 0,
            maxSummonResources = 0;
    int32_t cardDrawInterval = 0, startSkillCost = 0, skillCostRecovery = 0;
    FIELDS(id, sizeX, sizeY, zone, placementData, startSummonResources, summonResourcesRecovery,
           summonResourcesRecoveryInterval, maxSummonResources, cardDrawInterval, startSkillCost,
           skillCostRecovery)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "CombatZoneObzekt";
};

// A boss that holds its ground.
struct FixedBossObzekt {
  struct Obzekt {
    int64_t id = 0;
    int32_t enemyId = 0;
    base::Text zoneData;                  // "N", "A" or "B" for every zone of the wave's grid
    int32_t positionX = 0, positionY = 0; // thousandths of a zone
    FIELDS(id, enemyId, zoneData, positionX, positionY)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "FixedBossObzekt";
};

// Things that stand in the way.
struct ObstacleCourseObzekt {
  struct Obzekt {
    int64_t id = 0;
    int32_t obstacle2 = 0, x2 = 0, y2 = 0, obstacle3 = 0, x3 = 0, y3 = 0, obstacle4 = 0, x4 = 0, y4 = 0,
            obstacle5 = 0, x5 = 0, y5 = 0, obstacle6 = 0, x6 = 0, y6 = 0, obstacle7 = 0, x7 = 0, y7 = 0,
            obstacle8 = 0, x8 = 0, y8 = 0, obstacle9 = 0, x9 = 0, y9 = 0, obstacle10 = 0, x10 = 0, y10 = 0,
            obstacle11 = 0, x11 = 0, y11 = 0;
    FIELDS(id, obstacle2, x2, y2, obstacle3, x3, y3, obstacle4, x4, y4, obstacle5, x5, y5, obstacle6, x6, y6,
           obstacle7, x7, y7, obstacle8, x8, y8, obstacle9, x9, y9, obstacle10, x10, y10, obstacle11, x11,
           y11)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ObstacleCourseObzekt";
};

namespace Vorn {

class CombatZoneMaster : public MasterTable<CombatZoneObzekt> {};
class FixedBossMaster : public MasterTable<FixedBossObzekt> {};
class ObstacleCourseMaster : public MasterTable<ObstacleCourseObzekt> {};

}
