/*
 * Reads the course of a battle and leads it from wave to wave. currentWaveIndex ties the parts
 * together: it picks the hub's choice in WaveInfoList as well as the costs and the added
 * difficulty of the wave. NextWave only moves that index, and GetCurrentWave then builds the wave
 * that belongs to it.
 */
#include "core/Battle/Field/Operation.h"

#include "base/Log.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Found.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

using Vorn::MasterDataCollection;

std::optional<WaveGroup> WaveGroup::Read(int64_t id) {
  auto* row = Found(MasterDataCollection::FindWaveGroup(id), "WaveGroupObzekt", id);
  if (!row) return std::nullopt;
  WaveGroup group{.Id = row->id};
  for (int32_t wave : row->WaveIds()) {
    // Ids below 1 are left out, so that a draw can't return one.
    if (wave > 0) group.waves.push_back(wave);
  }
  return group;
}

int32_t WaveGroup::GachaWaveId(BattleRandom& random) const {
  // The remainder keeps the index in range: with 3 waves a draw of 7 gives index 1. The test for
  // an empty group must come first, or the remainder would divide by zero.
  return waves.empty() ? -1 : waves[std::size_t(random.Next()) % waves.size()];
}

std::unique_ptr<Operation> Operation::Read(int64_t id) {
  auto* row = Found(MasterDataCollection::FindOperation(id), "OperationObzekt", id);
  if (!row) return nullptr;
  auto operation = std::make_unique<Operation>();
  operation->Id = row->id;
  operation->MaxLife = row->MaxLife;
  for (int32_t groupId : row->WaveGroups()) {
    if (groupId < 1) continue;
    // A group that can't be read takes no place, so the number of waves is that of the groups
    // kept.
    if (auto group = WaveGroup::Read(groupId)) operation->waveGroups.push_back(std::move(*group));
  }
  operation->MapChipName = row->mapChipName;
  operation->Background = row->backGround;
  operation->StartSummonCost = row->startSummonCost;
  operation->MaxSummonCost = row->maxSummonCost;
  operation->SummmonCostRecovery = row->SummonCostRecovery;
  operation->WaveCostRate = row->waveCostRate;
  auto intervals = row->SummonCostRecoveryIntervals();
  for (std::size_t i = 0; i < intervals.size(); ++i) {
    operation->SummonCostRecovertInterval[i] = Utility::MillisecToTick(intervals[i]);
  }
  operation->StartSkillCost = row->startSkillCost;
  operation->SkillCostRecovery = row->SkillCostRecoveries();
  operation->AddDifficltyLevel = row->AddedDifficultyLevels();
  return operation;
}

base::List<int64_t> Operation::Ids() { return MasterDataCollection::OperationIds(); }

// Each call builds a new wave and registers its enemies with the battle again, so call it once for
// each index. A wave may come back with IsReadFailed set; only a missing one gives null.
Wave* Operation::GetCurrentWave(BattleData& battle) {
  auto& infos = battle.WaveInfoList;
  auto at = std::size_t(currentWaveIndex);
  auto wave = at < infos.size() && infos[at] && infos[at]->WaveId > 0 ? Wave::Read(battle, infos[at]->WaveId)
                                                                      : nullptr;
  if (!wave) {
    base::Log::Error("BattleDataのWave取得に失敗してる");
    return nullptr;
  }
  waves_.push_back(std::move(wave));
  return waves_.back().get();
}

bool Operation::NextWave() {
  // With 3 groups the index stops at 2. It stays there after false, so the getters still answer
  // for the last wave.
  if (std::size_t(currentWaveIndex) + 1 >= waveGroups.size()) return false;
  ++currentWaveIndex;
  return true;
}

}
