#include "client/Api/People/DMGiftApi.h"

#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IGiftService;

namespace {

// The reply doesn't say which stack has grown.
DMGiftApi::Gift EndGift(DMGiftApi::Gift call) {
  auto gift = co_await std::move(call);
  if (gift) co_await HoldingsFetch::Finish();
  co_return gift;
}

}

// What is left is known at once, so that nobody waits for the lists. They may have been fetched anew since
// the player chose, so it is taken from the record that is kept now.

DMGiftApi::Gift DMGiftApi::SendItemGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                        VORN::Ref<VORN::UserItemInfo> userItem, int32_t sendNum) {
  auto gift =
      co_await WebApi::Ask(IGiftService::SendGiftAsync, targetUserId, contentType, userItem->ItemId, sendNum);
  auto& owned = UserData::Instance();
  if (auto* kept = gift ? owned.UserItems().Find(userItem->Id) : nullptr) {
    (*kept)->Quantity -= sendNum;
    owned.UpdateUserItem(*kept);
  }
  co_return gift;
}

DMGiftApi::Gift DMGiftApi::SendSkinGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                        VORN::Ref<VORN::UserSkinInfo> userSkin, int32_t sendNum) {
  auto gift =
      co_await WebApi::Ask(IGiftService::SendGiftAsync, targetUserId, contentType, userSkin->SkinId, sendNum);
  auto& owned = UserData::Instance();
  if (auto* kept = gift ? owned.UserSkins().Find(userSkin->Id) : nullptr) {
    (*kept)->Quantity -= sendNum;
    owned.UpdateUserSkin(*kept);
  }
  co_return gift;
}

DMGiftApi::Gift DMGiftApi::CancelGift(int64_t userGiftId) {
  return EndGift(WebApi::Ask(IGiftService::CancelGiftAsync, userGiftId));
}

DMGiftApi::Gift DMGiftApi::ReceiveGift(int64_t userGiftId) {
  return EndGift(WebApi::Ask(IGiftService::ReceiveGiftAsync, userGiftId));
}

}
