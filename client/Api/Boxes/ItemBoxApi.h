#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

// What the player has collected. Items and skins are kept in UserData.
class ItemBoxApi {
public:
  static Asking<VORN::Ref<VORN::ItemBoxInfo>> GetItemBoxInfo();
  // Recovers the stamina of circle `id`. Both this and a chest bring balances, items and skins up to date.
  static Asking<VORN::Ref<VORN::CircleWithStaminaInfo>>
  HealStamina(int64_t id, VORN::List<VORN::Ref<VORN::StaminaResourceInfo>> list);
  static Asking<VORN::List<VORN::Ref<VORN::RewardInfo>>>
  OpenTreasureChest(int64_t quantity, VORN::Ref<VORN::UserItemInfo> itemInfo);

  // By the id in the tables; absent, or 0, when the player has never had one.
  static VORN::Ref<VORN::UserSkinInfo> CachedSkin(int64_t skinId);
  static int64_t CachedItemQuantity(int64_t itemId);
};

}
