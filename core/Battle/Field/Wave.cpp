/*
 * Builds a wave from the tables and then tells who enters and when it is won. Reading goes from
 * the field to the fixed boss, which needs the field's size, and then to the squads, whose enemies
 * are checked at the end. Faults in the tables are gathered in IsReadFailed, while a missing wave
 * row gives null. In battle, TickUpdate moves the clocks of the wave and its squads, and PopEnemy
 * collects the enemies whose wait is over.
 */
#include "core/Battle/Field/Wave.h"

#include "base/Format.h"
#include "base/Log.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Found.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::unique_ptr<Wave> Wave::Read(BattleData& battle, int64_t id) {
  auto* row = Found(Vorn::MasterDataCollection::FindWave(id), "WaveObzekt", id);
  if (!row) return nullptr;
  auto wave = std::make_unique<Wave>();
  wave->Id = row->id;
  auto fail = [&](std::string_view reason, int64_t which) {
    base::Log::Error(base::Format(reason, which));
    wave->IsReadFailed = true;
  };

  auto& field = wave->CombatZone;
  field = Battle::CombatZone::Read(row->combatZoneId);
  if (!field || field->Zones().empty())
    fail("間違ったデータが指定されているぞ。Wave.combatZoneId:{0}", row->combatZoneId);
  if (field) field->SetZoneMapChipMaterialName(battle.Operation->MapChipName);
  if (field && row->fixedBossId > 0) {
    auto& boss = wave->FixedBoss;
    boss = Battle::FixedBoss::Read(battle, row->fixedBossId, field->SizeX, field->SizeY);
    if (!boss || !boss->BossEnemy)
      fail("間違ったデータが指定されているぞ。Wave.FixedBossId:{0}", row->fixedBossId);
    // SetBossStrongpoint logs its own error, so only the flag is set here.
    if (boss && !field->SetBossStrongpoint(*boss)) wave->IsReadFailed = true;
  }

  wave->TimeLimit = Utility::SecToTick(float(row->timeLimit));
  for (auto& [squadId, waitTime] : row->Squads()) {
    if (squadId < 1) continue;
    auto squad = EnemySquad::Read(battle, squadId);
    if (!squad) continue;
    // The squad's delay is a negative start: a delay of 60 ticks gives -60, and the first enemy's
    // wait counts from 0.
    squad->tickCount = -Utility::SecToTick(float(waitTime));
    wave->enemySquads.push_back(std::move(squad));
  }
  wave->CheckSquads();
  return wave;
}

// Must run after all squads are read, since it finds the boss among them. The wave's FixedBoss is
// not counted here.
void Wave::CheckSquads() {
  bool isReadable = true;
  int bosses = 0;
  for (auto& squad : enemySquads) {
    for (auto& entry : squad->Enemies) {
      if (!entry.Enemy) {
        isReadable = false;
      } else if (entry.Enemy->IsBoss) {
        bossEnemy = entry.Enemy.get();
        ++bosses;
      }
    }
  }
  if (!isReadable) base::Log::Error(base::Format("敵の設定がおかしい Wave.Id:{0}", Id));
  if (bosses > 1) {
    base::Log::Error(base::Format("ボスが複数設定されている Wave.Id:{0}", Id));
    // With several bosses none is chosen, so IsAllEnemyDead falls back to counting all enemies.
    bossEnemy = nullptr;
  }
  if (!isReadable || bosses > 1) IsReadFailed = true;
}

void Wave::TickUpdate(表示更新が必要な方々& updates) {
  ++tickCount;
  for (auto& squad : enemySquads) {
    squad->TickUpdate();
    if (squad->IsEnterNoticeTick()) updates.もうすぐ入場.push_back(squad.get());
  }
}

const std::vector<Enemy*>& Wave::PopEnemy() {
  entering_.clear();
  for (auto& squad : enemySquads) squad->PopEnemy(entering_);
  return entering_;
}

bool Wave::IsAllEnemyDead() const {
  if (bossEnemy) return bossEnemy->IsDead();
  return GetEnemyDeadCount() == GetEnemyCount();
}

int32_t Wave::GetEnemyCount() const {
  std::size_t count = 0;
  // Counts every entry, also those yet to enter and those that couldn't be read.
  for (auto& squad : enemySquads) count += squad->Enemies.size();
  return int32_t(count);
}

int32_t Wave::GetEnemyDeadCount() const {
  int32_t count = 0;
  for (auto& squad : enemySquads) {
    // An unreadable entry counts as dead, or the wave could never be cleared: of 5 entries with 1
    // unreadable, 4 deaths make 5 of 5.
    for (auto& entry : squad->Enemies) count += !entry.Enemy || entry.Enemy->IsDead();
  }
  return count;
}

}
