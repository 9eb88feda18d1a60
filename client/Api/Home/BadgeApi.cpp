#include "client/Api/Home/BadgeApi.h"

#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

namespace {

engine::Routine<> Count(base::Task<ServiceResult<int32_t>> call, Callback<int32_t> callback,
                        ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(call);
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

}

engine::Routine<> BadgeApi::GetAllBadgeInfo(VORN::ReadTimes dmReadTimeStamp,
                                            VORN::ReadTimes circleChatReadTimestamp,
                                            Callback<VORN::Ref<VORN::BadgeInfo>> callback,
                                            ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(VORN::IBadgeService::GetBadgeInfo, dmReadTimeStamp,
                                             circleChatReadTimestamp);
  if (!result.IsSuccess()) co_return errorCallback();
  if (result.Response) UserData::Instance().UpdateBadgeInfo(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> BadgeApi::GetNewApplicationForCircleCount(Callback<int32_t> callback,
                                                            ErrorCallback errorCallback) {
  return Count(WebApi::Call(VORN::IBadgeService::GetNewApplicationForCircleCountAsync), callback,
               errorCallback);
}

engine::Routine<> BadgeApi::GetClearedMissionCount(Callback<int32_t> callback, ErrorCallback errorCallback) {
  return Count(WebApi::Call(VORN::IBadgeService::GetClearedMissionCountAsync), callback, errorCallback);
}

engine::Routine<> BadgeApi::GetNewPresentCount(Callback<int32_t> callback, ErrorCallback errorCallback) {
  return Count(WebApi::Call(VORN::IBadgeService::GetNewPresentCountAsync), callback, errorCallback);
}

engine::Routine<> BadgeApi::GetNewFriendRequestCount(Callback<int32_t> callback,
                                                     ErrorCallback errorCallback) {
  return Count(WebApi::Call(VORN::IBadgeService::GetNewFriendRequestCountAsync), callback, errorCallback);
}

engine::Routine<> BadgeApi::GetNewContributionRewardCount(int64_t circleId, Callback<int32_t> callback,
                                                          ErrorCallback errorCallback) {
  return Count(WebApi::Call(VORN::IBadgeService::GetNewContributionRewardCountAsync, circleId), callback,
               errorCallback);
}

engine::Routine<> BadgeApi::GetShareGachaCount(int64_t circleId, Callback<int32_t> callback,
                                               ErrorCallback errorCallback) {
  return Count(WebApi::Call(VORN::IBadgeService::GetShareGachaCountAsync, circleId), callback, errorCallback);
}

}
