#include "client/Api/Boxes/ItemBoxApi.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/State/UserData.h"

namespace Vorn {

engine::Routine<> ItemBoxApi::GetItemBoxInfo(Callback<VORN::Ref<VORN::ItemBoxInfo>> callback,
                                             ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(VORN::IItemBoxService::ListUserItemAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  if (result.Response) {
    UserData::Instance().UpdateUserItems(result.Response->UserItemInfoList);
    UserData::Instance().UpdateUserSkins(result.Response->UserSkinInfoList);
  }
  if (callback) callback(result.Response);
}

engine::Routine<> ItemBoxApi::HealStamina(int64_t id, VORN::List<VORN::Ref<VORN::StaminaResourceInfo>> list,
                                          Callback<VORN::Ref<VORN::ItemBoxInfo>> callback,
                                          ErrorCallback errorCallback) {
  auto result =
      co_await WebApi::CallService(WebApi::Call(VORN::ICircleService::RecoverCircleStaminaAsync, id, list));
  if (!result.IsSuccess()) co_return errorCallback();
  co_await WebApi::GetHeader(nullptr, errorCallback);
  co_await GetItemBoxInfo(callback, errorCallback);
}

engine::Routine<> ItemBoxApi::OpenTreasureChest(int64_t quantity, VORN::Ref<VORN::UserItemInfo> itemInfo,
                                                ChestCallback callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(
      WebApi::Call(VORN::IItemBoxService::OpenChestAsync, itemInfo->Id, quantity));
  if (!result.IsSuccess()) co_return errorCallback();
  auto listed = [&](const VORN::Ref<VORN::ItemBoxInfo>& info) {
    for (auto& item : info ? info->UserItemInfoList : nullptr) {
      if (item && item->ItemId == itemInfo->ItemId) return callback(result.Response, item);
    }
    callback(result.Response, nullptr);
  };
  co_await GetItemBoxInfo(listed, errorCallback);
}

VORN::Ref<VORN::UserSkinInfo> ItemBoxApi::CachedSkin(int64_t skinId) {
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
