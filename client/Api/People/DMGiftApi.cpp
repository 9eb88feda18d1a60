#include "client/Api/People/DMGiftApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

using VORN::IGiftService;

namespace {

// The reply doesn't say what the player has left.
DMGiftApi::Gift KeepHoldings(DMGiftApi::Gift call) {
  auto gift = co_await std::move(call);
  if (gift) co_await HoldingsFetch::Finish();
  co_return gift;
}

}

DMGiftApi::Gift DMGiftApi::SendItemGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                        VORN::Ref<VORN::UserItemInfo> userItem, int32_t sendNum) {
  return KeepHoldings(
      WebApi::Ask(IGiftService::SendGiftAsync, targetUserId, contentType, userItem->ItemId, sendNum));
}

DMGiftApi::Gift DMGiftApi::SendSkinGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                        VORN::Ref<VORN::UserSkinInfo> userSkin, int32_t sendNum) {
  return KeepHoldings(
      WebApi::Ask(IGiftService::SendGiftAsync, targetUserId, contentType, userSkin->SkinId, sendNum));
}

DMGiftApi::Gift DMGiftApi::CancelGift(int64_t userGiftId) {
  return KeepHoldings(WebApi::Ask(IGiftService::CancelGiftAsync, userGiftId));
}

DMGiftApi::Gift DMGiftApi::ReceiveGift(int64_t userGiftId) {
  return KeepHoldings(WebApi::Ask(IGiftService::ReceiveGiftAsync, userGiftId));
}

}
