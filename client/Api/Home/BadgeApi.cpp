#include "client/Api/Home/BadgeApi.h"

#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

engine::Routine<> BadgeApi::GetAllBadgeInfo(VORN::ReadTimes dmReadTimeStamp,
                                            VORN::ReadTimes circleChatReadTimestamp,
                                            Callback<VORN::Ref<VORN::BadgeInfo>> callback,
                                            ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(
      WebApi::Call(VORN::IBadgeService::GetBadgeInfo, dmReadTimeStamp, circleChatReadTimestamp));
  if (!result.IsSuccess()) co_return errorCallback();
  if (result.Response) UserData::Instance().UpdateBadgeInfo(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> BadgeApi::GetNewApplicationForCircleCount(Callback<int32_t> callback,
                                                            ErrorCallback errorCallback) {
  auto result =
      co_await WebApi::CallService(WebApi::Call(VORN::IBadgeService::GetNewApplicationForCircleCountAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

engine::Routine<> BadgeApi::GetShareGachaCount(int64_t circleId, Callback<int32_t> callback,
                                               ErrorCallback errorCallback) {
  auto result =
      co_await WebApi::CallService(WebApi::Call(VORN::IBadgeService::GetShareGachaCountAsync, circleId));
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

}
