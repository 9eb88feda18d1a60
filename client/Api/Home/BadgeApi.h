#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/BadgeService.h"

namespace Vorn {

class BadgeApi {
public:
  // Everything new at once, kept in UserData. The read times let the server count unread messages.
  static Asking<VORN::Ref<VORN::BadgeInfo>> GetAllBadgeInfo(VORN::ReadTimes dmReadTimeStamp,
                                                            VORN::ReadTimes circleChatReadTimestamp);

  // Single counters, which are not kept.
  static Asking<int32_t> GetNewApplicationForCircleCount();
  static Asking<int32_t> GetClearedMissionCount();
  static Asking<int32_t> GetNewPresentCount();
  static Asking<int32_t> GetNewFriendRequestCount();
  static Asking<int32_t> GetNewContributionRewardCount(int64_t circleId);
  static Asking<int32_t> GetShareGachaCount(int64_t circleId);
};

}
