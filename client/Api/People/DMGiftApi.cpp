#include "client/Api/People/DMGiftApi.h"

#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IGiftService;

namespace {

template <class Call>
engine::Routine<> EndGift(Call call, DMGiftApi::Done callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(std::move(call));
  if (!result.IsSuccess()) co_return errorCallback();
  co_await HoldingsFetch::Complete();
  if (callback) callback(result.Response);
}

}

engine::Routine<> DMGiftApi::SendItemGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                          VORN::Ref<VORN::UserItemInfo> userItem, int32_t sendNum,
                                          Done callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(
      WebApi::Call(IGiftService::SendGiftAsync, targetUserId, contentType, userItem->ItemId, sendNum));
  if (!result.IsSuccess()) co_return errorCallback();
  userItem->Quantity -= sendNum;
  UserData::Instance().UpdateUserItem(userItem);
  if (callback) callback(result.Response);
}

engine::Routine<> DMGiftApi::SendSkinGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                          VORN::Ref<VORN::UserSkinInfo> userSkin, int32_t sendNum,
                                          Done callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(
      WebApi::Call(IGiftService::SendGiftAsync, targetUserId, contentType, userSkin->SkinId, sendNum));
  if (!result.IsSuccess()) co_return errorCallback();
  userSkin->Quantity -= sendNum;
  UserData::Instance().UpdateUserSkin(userSkin);
  if (callback) callback(result.Response);
}

engine::Routine<> DMGiftApi::CancelGift(int64_t userGiftId, Done callback, ErrorCallback errorCallback) {
  return EndGift(WebApi::Call(IGiftService::CancelGiftAsync, userGiftId), callback, errorCallback);
}

engine::Routine<> DMGiftApi::ReceiveGift(int64_t userGiftId, Done callback, ErrorCallback errorCallback) {
  return EndGift(WebApi::Call(IGiftService::ReceiveGiftAsync, userGiftId), callback, errorCallback);
}

}
