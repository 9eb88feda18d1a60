#pragma once

#include <algorithm>
#include <array>

#include "core/Battle/Field/Wave.h"

namespace Battle {

class BattleRandom;

// The waves that may come at one place of an operation.
struct WaveGroup {
  int64_t Id = 0;
  std::vector<int32_t> waves;

  static std::optional<WaveGroup> Read(int64_t id);
  // One of them, or -1 for an empty group. Battles don't ask: the hub has drawn before.
  int32_t GachaWaveId(BattleRandom& random) const;
};

// The course of a battle: one wave for each group, which wave being the hub's choice, and what summoning
// costs.
class Operation {
public:
  int64_t Id = 0;
  int32_t MaxLife = 0;
  std::vector<WaveGroup> waveGroups;
  base::Text MapChipName;
  base::Text Background;
  int32_t StartSummonCost = 0;
  int32_t MaxSummonCost = 0;
  int32_t SummmonCostRecovery = 0;
  int32_t WaveCostRate = 0; // thousandths of their resources that members keep for the next wave
  // One entry for each wave.
  std::array<int32_t, 5> SummonCostRecovertInterval{}; // ticks
  int32_t StartSkillCost = 0;
  std::array<int32_t, 5> SkillCostRecovery{};
  std::array<int32_t, 5> AddDifficltyLevel{};

  static std::unique_ptr<Operation> Read(int64_t id);
  static base::List<int64_t> Ids();

  int32_t CurrentWaveIndex() const { return currentWaveIndex; }
  // Builds the wave that the hub has chosen for now. It lives as long as the operation, since the screen may
  // still show the one before.
  Wave* GetCurrentWave(BattleData& battle);
  // A member's resources, kept within what they may be.
  int32_t ClampSummonCost(int64_t resources) const {
    return int32_t(std::min<int64_t>(std::max<int64_t>(resources, 0), std::max(MaxSummonCost, 0)));
  }
  // Goes on to the next wave; false after the last.
  bool NextWave();
  int32_t GetCurrentSummonCostRecovery() const {
    return SummonCostRecovertInterval[std::size_t(currentWaveIndex)];
  }
  int32_t GetCurrentSkillCostRecovery() const { return SkillCostRecovery[std::size_t(currentWaveIndex)]; }
  int32_t GetCurrentAddDifficltyLevel() const { return AddDifficltyLevel[std::size_t(currentWaveIndex)]; }

private:
  int32_t currentWaveIndex = 0;
  std::vector<std::unique_ptr<Wave>> waves_;
};

}
