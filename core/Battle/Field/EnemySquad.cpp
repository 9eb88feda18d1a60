/*
 * Reads a squad from the tables and lets its enemies enter one by one. tickCount is the shared
 * clock: it is compared with the next enemy's wait and starts again at 0 with each entry.
 */
#include "core/Battle/Field/EnemySquad.h"

#include "base/Format.h"
#include "base/Log.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::unique_ptr<EnemySquad> EnemySquad::Read(BattleData& battle, int64_t id) {
  auto* row = Vorn::MasterDataCollection::FindEnemySquad(id);
  if (!row) return nullptr;
  auto squad = std::make_unique<EnemySquad>();
  squad->Track = Battle::Track::Read(row->trackId);
  for (auto& [enemyId, enemyWait] : row->Members()) {
    int32_t wait = Utility::MillisecToTick(enemyWait);
    if (wait < 1 || enemyId < 1) continue;
    Battle::Enemy* enemy = nullptr;
    // Without a track no enemy is created, and each one listed falls into the error branch. The
    // empty entry left there lets Wave::CheckSquads see the failure.
    if (squad->Track)
      enemy = battle.PieceRegister(Battle::Enemy::Read(enemyId, battle.CurrentDifficultyLevel()));
    if (enemy) {
      enemy->SetTrack(*squad->Track);
      squad->Enemies.push_back({wait, enemy});
    } else {
      base::Log::Error(base::Format("存在しないデータが指定されているぞ。enemyId:{0}", enemyId));
      squad->Enemies.push_back({-1, nullptr});
    }
  }
  return squad;
}

bool EnemySquad::IsEnterNoticeTick() const {
  // With a first wait of 75 ticks this is true at tickCount 45.
  return !Enemies.empty() && Enemies.front().Enemy &&
         Enemies.front().waitTick - tickCount == enterNoticeTickOffset;
}

void EnemySquad::PopEnemy(std::vector<Battle::Enemy*>& entering) {
  for (; std::size_t(popCount) < Enemies.size(); ++popCount) {
    auto& entry = Enemies[std::size_t(popCount)];
    if (!entry.Enemy) continue;
    // A wait of 15 lets the enemy in at tickCount 16. Waits are at least 1, so after the reset the
    // next enemy stops the loop: one entry a call.
    if (entry.waitTick >= tickCount) return;
    entering.push_back(entry.Enemy);
    tickCount = 0;
  }
}

}
