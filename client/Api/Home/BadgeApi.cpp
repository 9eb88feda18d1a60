#include "client/Api/Home/BadgeApi.h"

#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IBadgeService;

Asking<VORN::Ref<VORN::BadgeInfo>> BadgeApi::GetAllBadgeInfo(VORN::ReadTimes dmReadTimeStamp,
                                                             VORN::ReadTimes circleChatReadTimestamp) {
  auto badges = co_await WebApi::Ask(IBadgeService::GetBadgeInfo, dmReadTimeStamp, circleChatReadTimestamp);
  if (badges) UserData::Instance().UpdateBadgeInfo(badges);
  co_return badges;
}

Asking<int32_t> BadgeApi::GetNewApplicationForCircleCount() {
  return WebApi::Ask(IBadgeService::GetNewApplicationForCircleCountAsync);
}

Asking<int32_t> BadgeApi::GetClearedMissionCount() {
  return WebApi::Ask(IBadgeService::GetClearedMissionCountAsync);
}

Asking<int32_t> BadgeApi::GetNewPresentCount() { return WebApi::Ask(IBadgeService::GetNewPresentCountAsync); }

Asking<int32_t> BadgeApi::GetNewFriendRequestCount() {
  return WebApi::Ask(IBadgeService::GetNewFriendRequestCountAsync);
}

Asking<int32_t> BadgeApi::GetNewContributionRewardCount(int64_t circleId) {
  return WebApi::Ask(IBadgeService::GetNewContributionRewardCountAsync, circleId);
}

Asking<int32_t> BadgeApi::GetShareGachaCount(int64_t circleId) {
  return WebApi::Ask(IBadgeService::GetShareGachaCountAsync, circleId);
}

}
