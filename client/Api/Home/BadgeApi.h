#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/BadgeService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class BadgeApi {
public:
  // Everything new at once, kept in UserData. The read times let the server count unread messages.
  static engine::Routine<> GetAllBadgeInfo(VORN::ReadTimes dmReadTimeStamp,
                                           VORN::ReadTimes circleChatReadTimestamp,
                                           Callback<VORN::Ref<VORN::BadgeInfo>> callback,
                                           ErrorCallback errorCallback);

  // Single counters, which are only handed to the callback.
  static engine::Routine<> GetNewApplicationForCircleCount(Callback<int32_t> callback,
                                                           ErrorCallback errorCallback);
  static engine::Routine<> GetClearedMissionCount(Callback<int32_t> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetNewPresentCount(Callback<int32_t> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetNewFriendRequestCount(Callback<int32_t> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetNewContributionRewardCount(int64_t circleId, Callback<int32_t> callback,
                                                         ErrorCallback errorCallback);
  static engine::Routine<> GetShareGachaCount(int64_t circleId, Callback<int32_t> callback,
                                              ErrorCallback errorCallback);
};

}
