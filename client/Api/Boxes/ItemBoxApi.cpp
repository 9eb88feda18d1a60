/*
 * The requests are coroutines that ask the server through WebApi and, when an answer has come,
 * bring the local caches up to date before they return it. A caller that resumes can thus read the
 * new state at once. Without an answer the cache step is skipped and the empty result passed on.
 * The lookups send nothing and read only what is already held.
 */
#include "client/Api/Boxes/ItemBoxApi.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/State/UserData.h"

namespace Vorn {

Asking<VORN::Ref<VORN::ItemBoxInfo>> ItemBoxApi::GetItemBoxInfo() {
  auto box = co_await WebApi::Ask(VORN::IItemBoxService::ListUserItemAsync);
  if (box) {
    UserData::Instance().UpdateUserItems(box->UserItemInfoList);
    UserData::Instance().UpdateUserSkins(box->UserSkinInfoList);
  }
  co_return box;
}

Asking<VORN::Ref<VORN::CircleWithStaminaInfo>>
ItemBoxApi::HealStamina(int64_t id, VORN::List<VORN::Ref<VORN::StaminaResourceInfo>> list) {
  auto healed = co_await WebApi::Ask(VORN::ICircleService::RecoverCircleStaminaAsync, id, list);
  if (healed) co_await HoldingsFetch::Finish();
  co_return healed;
}

Asking<VORN::List<VORN::Ref<VORN::RewardInfo>>>
ItemBoxApi::OpenTreasureChest(int64_t quantity, VORN::Ref<VORN::UserItemInfo> itemInfo) {
  auto rewards = co_await WebApi::Ask(VORN::IItemBoxService::OpenChestAsync, itemInfo->Id, quantity);
  if (rewards) co_await HoldingsFetch::Finish();
  co_return rewards;
}

VORN::Ref<VORN::UserSkinInfo> ItemBoxApi::CachedSkin(int64_t skinId) {
  // Compares SkinId and not the map's key, hence the walk through the entries.
  for (auto& [id, skin] : UserData::Instance().UserSkins()) {
    if (skin->SkinId == skinId) return skin;
  }
  return nullptr;
}

int64_t ItemBoxApi::CachedItemQuantity(int64_t itemId) {
  auto item = Holdings::FindItem(itemId);
  return item ? item->Quantity : 0;
}

}
