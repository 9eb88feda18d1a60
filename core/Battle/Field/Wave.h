#pragma once

#include "core/Battle/Field/CombatZone.h"
#include "core/Battle/Field/EnemySquad.h"
#include "core/Battle/Pieces/FixedBoss.h"

namespace Battle {

class 表示更新が必要な方々;

// One stage of a battle: its field, perhaps a fixed boss, a time limit, and the squads that come.
class Wave {
public:
  int64_t Id = 0;
  // The tables contradict themselves. Such a wave is still built as far as it goes.
  bool IsReadFailed = false;
  Held<std::unique_ptr<Battle::CombatZone>> CombatZone;
  Held<std::unique_ptr<Battle::FixedBoss>> FixedBoss;
  int32_t TimeLimit = 0; // in ticks; 0 or less for none
  int32_t tickCount = 0;
  std::vector<Held<std::unique_ptr<EnemySquad>>> enemySquads;
  // The one boss among the squads.
  Held<Enemy*> bossEnemy = nullptr;

  static std::unique_ptr<Wave> Read(BattleData& battle, int64_t id);

  void TickUpdate(表示更新が必要な方々& updates);
  // Those who enter in this tick, squad by squad; good until the next call.
  const std::vector<Enemy*>& PopEnemy();

  bool IsIncludeBoss() const { return bossEnemy != nullptr; }
  bool IsTimeUp() const { return TimeLimit >= 1 && tickCount >= TimeLimit; }
  // With a boss only the boss counts. A wave without squads is clear at once.
  bool IsAllEnemyDead() const;
  int32_t GetEnemyCount() const;
  int32_t GetEnemyDeadCount() const;
  int32_t RemainingTick() const { return TimeLimit - tickCount; }
  int32_t BossMaxHp() const { return bossEnemy ? bossEnemy->MaxHp : 0; }
  int32_t BossHp() const { return bossEnemy ? bossEnemy->Hp : 0; }
  void SetBossStartHp(int32_t hp) {
    if (bossEnemy) bossEnemy->SetStartHp(hp);
  }

private:
  void CheckSquads();

  std::vector<Enemy*> entering_;
};

}
