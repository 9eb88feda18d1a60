#pragma once

// Where something new waits for the player.

#include "core/Shared/Service.h"
#include "core/Shared/Services/ReadTimes.h"

namespace VORN {

struct BadgeInfo {
  int32_t NewApplicationForCircleCount = 0;
  int32_t NewPresentCount = 0;
  // Cleared, the reward not yet received.
  int32_t ClearedMissionCount = 0;
  int32_t ShareGachaCount = 0;
  bool IsNewDailyFreeItem = false;
  int32_t NewFriendRequestCount = 0;
  int32_t NewContributionRewardCount = 0;
  bool CanExchangeGachaCount = false;
  int32_t UnreadDirectMessageCount = 0;
  int32_t UnreadCircleChatMessageCount = 0;
  int32_t DirectMessageRequestCount = 0;
  FIELDS(NewApplicationForCircleCount, NewPresentCount, ClearedMissionCount, ShareGachaCount,
         IsNewDailyFreeItem, NewFriendRequestCount, NewContributionRewardCount, CanExchangeGachaCount,
         UnreadDirectMessageCount, UnreadCircleChatMessageCount, DirectMessageRequestCount)
};

CONTRACT(IBadgeService, BadgeServiceClient,
  (GetNewApplicationForCircleCountAsync, Plain, int32_t()),
  (GetNewPresentCountAsync, Plain, int32_t()),
  (GetClearedMissionCountAsync, Plain, int32_t()),
  (GetShareGachaCountAsync, Plain, int32_t(int64_t circleId)),
  (IsNewDailyFreeItemAsync, Plain, bool()),
  (GetNewFriendRequestCountAsync, Plain, int32_t()),
  (GetNewContributionRewardCountAsync, Plain, int32_t(int64_t circleId)),
  (CanExchangeGachaCountAsync, Plain, bool()),
  (GetBadgeInfo, Plain, Ref<BadgeInfo>(ReadTimes dmReadTimeStamp, ReadTimes circleChatReadTimestamp)),
  (GetUnreadDirectMessageCountAsync, Plain, int32_t(ReadTimes readTimestamp)),
  (GetUnreadCircleChatMessageCountAsync, Plain, int32_t(ReadTimes readTimestamp)),
  (GetDirectMessageRequestCountAsync, Plain, int32_t()))

}
