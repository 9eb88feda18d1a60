#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/RewardInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// What the player has collected. Items and skins are kept in UserData.
class ItemBoxApi {
public:
  static engine::Routine<> GetItemBoxInfo(Callback<VORN::Ref<VORN::ItemBoxInfo>> callback,
                                          ErrorCallback errorCallback);
  // Recovers the stamina of circle `id`, then refreshes the header and the items. When only the header fails,
  // both callbacks are called.
  static engine::Routine<> HealStamina(int64_t id, VORN::List<VORN::Ref<VORN::StaminaResourceInfo>> list,
                                       Callback<VORN::Ref<VORN::ItemBoxInfo>> callback,
                                       ErrorCallback errorCallback);

  // The rewards, and the stack of chests as it is afterwards; that is absent when the server lists none.
  using ChestCallback = std::function<void(const VORN::List<VORN::Ref<VORN::RewardInfo>>&,
                                           const VORN::Ref<VORN::UserItemInfo>&)>;
  static engine::Routine<> OpenTreasureChest(int64_t quantity, VORN::Ref<VORN::UserItemInfo> itemInfo,
                                             ChestCallback callback, ErrorCallback errorCallback);

  // By the id in the tables; absent, or 0, when the player has never had one.
  static VORN::Ref<VORN::UserSkinInfo> CachedSkin(int64_t skinId);
  static int64_t CachedItemQuantity(int64_t itemId);
};

}
