#pragma once

#include "core/Battle/Pieces/Enemy.h"

namespace Battle {

class BattleData;

// Enemies that enter one after the other and walk the same way.
class EnemySquad {
public:
  struct Entry {
    // Since the enemy before it; -1 for an enemy that can't be read.
    int32_t waitTick = 0;
    Held<Battle::Enemy*> Enemy = nullptr;
  };
  // The screen shows the way two seconds ahead.
  static constexpr int32_t enterNoticeTickOffset = 30;

  std::vector<Entry> Enemies;
  std::unique_ptr<Battle::Track> Track;
  // Since the latest entry; below 0 until the squad's own time has come.
  int32_t tickCount = 0;
  int32_t popCount = 0;

  // All enemies join the battle's pieces at once; they stand at the start of the track.
  static std::unique_ptr<EnemySquad> Read(BattleData& battle, int64_t id);

  void TickUpdate() { ++tickCount; }
  bool IsEnterNoticeTick() const;
  // Adds those who enter now.
  void PopEnemy(std::vector<Battle::Enemy*>& entering);
};

}
