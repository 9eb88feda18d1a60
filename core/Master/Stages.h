#pragma once

// What a circle fights for: the stages of a season, the battles on them at each difficulty, what a victory
// gives, and the course that a battle takes with its costs.

#include "core/Master/Table.h"

// A place on the season's map with a boss to wear down.
struct StageObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    base::Text circleType;
    int32_t order = 0;
    base::Text name;
    base::Text stageType;
    int64_t durability = 0; // the progress after which the stage has fallen
    int32_t bossChallengeLimit = 0, penaltyRate = 0;
    int64_t bossEnemyId = 0; // its maxHp fills the boss gauge
    int64_t bossBattleGroupId = 0, normalBattleGroupId = 0;
    FIELDS(id, groupId, circleType, order, name, stageType, durability, bossChallengeLimit, penaltyRate,
           bossEnemyId, bossBattleGroupId, normalBattleGroupId)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "StageObzekt";
};

// One fight at one difficulty.
struct BattleObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t operationId = 0;
    int64_t progress = 0;
    int32_t stamina = 0; // of the circle
    int64_t baseContribution = 0;
    // Easy, Normal, Hard or Vulcrest, spelled exactly so; anything else counts as Easy
    base::Text difficultyType;
    int32_t difficultyLevel = 0;
    int64_t bossId = 0;
    int64_t winRewardGroupId = 0; // rows of BattleReward
    int32_t winRewardCount = 0;
    int64_t winExp = 0;
    int64_t drawRewardGroupId = 0;
    int32_t drawRewardCount = 0;
    int64_t drawExp = 0;
    int64_t scoreBorderS = 0, scoreBorderA = 0, scoreBorderB = 0;
    base::Text bgm;         // "bgm1" is the usual battle music
    int32_t stageLevel = 0; // the level advised to players
    FIELDS(id, operationId, progress, stamina, baseContribution, difficultyType, difficultyLevel, bossId,
           winRewardGroupId, winRewardCount, winExp, drawRewardGroupId, drawRewardCount, drawExp,
           scoreBorderS, scoreBorderA, scoreBorderB, bgm, stageLevel)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "BattleObzekt";
};

// Battles that are drawn from by weight.
struct BattleGroupObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    int32_t weight = 0;
    int64_t battle1Id = 0, battle2Id = 0, battle3Id = 0, battle4Id = 0, battle5Id = 0;
    FIELDS(id, groupId, weight, battle1Id, battle2Id, battle3Id, battle4Id, battle5Id)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "BattleGroupObzekt";
};

// One thing that a battle may give.
struct BattleRewardObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    int32_t weight = 0;
    base::Text contentType;
    int64_t contentId = 0;
    int32_t contentQuantity = 0;
    FIELDS(id, groupId, weight, contentType, contentId, contentQuantity)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "BattleRewardObzekt";
};

// The course of a battle: up to five stages in order, each drawn from a wave group, and what summoning costs.
struct OperationObzekt {
  struct Obzekt {
    int64_t id = 0;
    // Below 1: left out
    int32_t waveGroup1 = 0, waveGroup2 = 0, waveGroup3 = 0, waveGroup4 = 0, waveGroup5 = 0;
    int32_t MaxLife = 0;    // each enemy that gets past the players takes one
    base::Text mapChipName; // material of the tiles
    base::Text backGround;
    int32_t startSummonCost = 0, maxSummonCost = 0;
    int32_t SummonCostRecovery = 0; // gained at each step
    int32_t waveCostRate = 0;       // thousandths of the cost that a player keeps for the next wave
    // Milliseconds between two steps, stage by stage.
    int32_t SummonCostRecoveryInterval1 = 0, SummonCostRecoveryInterval2 = 0, SummonCostRecoveryInterval3 = 0,
            SummonCostRecoveryInterval4 = 0, SummonCostRecoveryInterval5 = 0;
    int32_t startSkillCost = 0;
    int32_t skillCostRecovery1 = 0, skillCostRecovery2 = 0, skillCostRecovery3 = 0, skillCostRecovery4 = 0,
            skillCostRecovery5 = 0;
    int32_t addDifficltyLevel1 = 0, addDifficltyLevel2 = 0, addDifficltyLevel3 = 0, addDifficltyLevel4 = 0,
            addDifficltyLevel5 = 0;
    FIELDS(id, waveGroup1, waveGroup2, waveGroup3, waveGroup4, waveGroup5, MaxLife, mapChipName, backGround,
           startSummonCost, maxSummonCost, SummonCostRecovery, waveCostRate, SummonCostRecoveryInterval1,
           SummonCostRecoveryInterval2, SummonCostRecoveryInterval3, SummonCostRecoveryInterval4,
           SummonCostRecoveryInterval5, startSkillCost, skillCostRecovery1, skillCostRecovery2,
           skillCostRecovery3, skillCostRecovery4, skillCostRecovery5, addDifficltyLevel1, addDifficltyLevel2,
           addDifficltyLevel3, addDifficltyLevel4, addDifficltyLevel5)
    BEITABLE(.AllowMissing = true)

    // Column by column, the first entry for the first stage.
    auto WaveGroups() const { return Vorn::Slots<int32_t, 5, &Obzekt::waveGroup1>(*this); }
    auto SummonCostRecoveryIntervals() const {
      return Vorn::Slots<int32_t, 5, &Obzekt::SummonCostRecoveryInterval1>(*this);
    }
    auto SkillCostRecoveries() const { return Vorn::Slots<int32_t, 5, &Obzekt::skillCostRecovery1>(*this); }
    auto AddedDifficultyLevels() const { return Vorn::Slots<int32_t, 5, &Obzekt::addDifficltyLevel1>(*this); }
  };
  static constexpr std::string_view Name = "OperationObzekt";
};

// Operations that belong together.
struct OperationSetObzekt {
  struct Obzekt {
    int64_t id = 0;
    int32_t operationId1 = 0, operationId2 = 0, operationId3 = 0;
    FIELDS(id, operationId1, operationId2, operationId3)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "OperationSetObzekt";
};

namespace Vorn {

class StageMaster : public MasterTable<StageObzekt> {};
class BattleMaster : public MasterTable<BattleObzekt> {};
class BattleGroupMaster : public MasterTable<BattleGroupObzekt> {};
class BattleRewardMaster : public MasterTable<BattleRewardObzekt> {};
class OperationMaster : public MasterTable<OperationObzekt> {
public:
  // The id of every row.
  base::List<int64_t> Ids() const {
    auto rows = All();
    if (rows.IsNull()) return nullptr;
    auto ids = base::List<int64_t>::Empty(rows.size());
    for (auto& row : rows) ids.push_back(row.id);
    return ids;
  }
};
class OperationSetMaster : public MasterTable<OperationSetObzekt> {};

}
