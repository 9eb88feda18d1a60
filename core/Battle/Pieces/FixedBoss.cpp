/*
 * Reads a boss's row, registers its piece with the battle at the row's position, and splits the
 * row's text into the groups of the zones.
 */
#include "core/Battle/Pieces/FixedBoss.h"

#include "base/Format.h"
#include "base/Log.h"
#include "core/Battle/BattleData.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::unique_ptr<FixedBoss> FixedBoss::Read(BattleData& battle, int32_t id, int32_t zoneSizeX,
                                           int32_t zoneSizeY) {
  auto* row = Vorn::MasterDataCollection::FindFixedBoss(id);
  if (!row) return nullptr;
  auto boss = std::make_unique<FixedBoss>();
  // A missing enemy row leaves BossEnemy null, yet the zones are still read.
  boss->BossEnemy = battle.PieceRegister(ImmotileEnemy::Read(row->enemyId));
  if (boss->BossEnemy)
    boss->BossEnemy->SetCurrentPosition(float(row->positionX) / 1000, float(row->positionY) / 1000);
  boss->ZoneData = SplitSectionPlacement(row->zoneData, zoneSizeX, zoneSizeY);
  // Too few zones are only logged; the boss is returned with the short list.
  if (int64_t(boss->ZoneData.size()) < int64_t(zoneSizeX) * zoneSizeY) {
    base::Log::Error(
        base::Format("セクションの情報量が足りない。zoneSizeX * zoneSizeY:{0} ZoneData.Length:{1}",
                     int64_t(zoneSizeX) * zoneSizeY, boss->ZoneData.size()));
  }
  return boss;
}

}
