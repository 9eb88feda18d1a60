/*
 * Keeps one set of static tables for the whole process and fills them together from the open
 * archive. Code reads them directly, as GachaCatalog::CeilingItemsOf does, so Initialize has to
 * run before the first such read; OpenPublishedTables calls it once the archive is loaded.
 */
#pragma once

// The game tables that only the server asks; the rest is in MasterDataCollection.

#include "core/Master/Gachas.h"
#include "core/Master/Items.h"
#include "core/Master/Rewards.h"

namespace server {

// The members are inline, so several source files can include this header and still share one copy
// of each table.
struct ServerTables {
  static inline Vorn::GachaExchangeItemMaster gachaExchangeItem;
  static inline Vorn::LoginBonusMaster loginBonus;
  static inline Vorn::BeginnerLoginBonusMaster beginnerLoginBonus;
  static inline Vorn::EventLoginBonusMaster eventLoginBonus;
  static inline Vorn::SpecialLoginBonusMaster specialLoginBonus;
  static inline Vorn::LoginBonusRewardMaster loginBonusReward;
  static inline Vorn::MissionMaster mission;
  static inline Vorn::MissionGroupMaster missionGroup;
  static inline Vorn::ChestItemMaster chestItem;
  static inline Vorn::ChestLineupItemMaster chestLineupItem;

  // From the archive that is open.
  static void Initialize() {
    gachaExchangeItem.Initialize(false);
    loginBonus.Initialize(false);
    beginnerLoginBonus.Initialize(false);
    eventLoginBonus.Initialize(false);
    specialLoginBonus.Initialize(false);
    loginBonusReward.Initialize(false);
    mission.Initialize(false);
    missionGroup.Initialize(false);
    chestItem.Initialize(false);
    chestLineupItem.Initialize(false);
  }
};

}
