#include "server/Badges/Badges.h"

#include <limits>

#include "core/Shared/Services/BadgeService.h"

namespace server {

using namespace VORN;

namespace {

constexpr int32_t AllPartners = std::numeric_limits<int32_t>::max();

template <class Rooms> int32_t CountUnread(const Rooms& rooms) {
  int32_t count = 0;
  for (auto& room : rooms) count += room->UnreadCount;
  return count;
}

BadgeInfo CountAll(const Chat& chat, const Circles& circles, const Raids& raids, int64_t userId,
                   const ReadTimes& partnerTimes, const ReadTimes& circleTimes) {
  auto partners = chat.DirectList(userId, AllPartners, partnerTimes);
  BadgeInfo badges{.UnreadDirectMessageCount = CountUnread(partners.WhiteList),
                   .UnreadCircleChatMessageCount = CountUnread(chat.CircleList(userId, circleTimes).List),
                   .DirectMessageRequestCount = int32_t(partners.RequestList.size())};
  for (auto circleId : circles.JoinedBy(userId))
    badges.NewContributionRewardCount += raids.CountEarnedRewards(circleId, userId);
  return badges;
}

}

void RegisterBadges(Services& services, const Chat& chat, const Circles& circles, const Raids& raids) {
  auto all = [&](const Caller& caller, const ReadTimes& partnerTimes, const ReadTimes& circleTimes) {
    return CountAll(chat, circles, raids, caller.userId, partnerTimes, circleTimes);
  };
  // One counter of the whole, so that the two never differ.
  auto one = [all](auto BadgeInfo::*counter) {
    return [all, counter](const Caller& caller) { return all(caller, {}, {}).*counter; };
  };
  services.On(IBadgeService::GetBadgeInfo, all);
  services.On(IBadgeService::GetNewApplicationForCircleCountAsync,
              one(&BadgeInfo::NewApplicationForCircleCount));
  services.On(IBadgeService::GetNewPresentCountAsync, one(&BadgeInfo::NewPresentCount));
  services.On(IBadgeService::GetClearedMissionCountAsync, one(&BadgeInfo::ClearedMissionCount));
  services.On(IBadgeService::IsNewDailyFreeItemAsync, one(&BadgeInfo::IsNewDailyFreeItem));
  services.On(IBadgeService::GetNewFriendRequestCountAsync, one(&BadgeInfo::NewFriendRequestCount));
  services.On(IBadgeService::CanExchangeGachaCountAsync, one(&BadgeInfo::CanExchangeGachaCount));
  services.On(IBadgeService::GetDirectMessageRequestCountAsync, one(&BadgeInfo::DirectMessageRequestCount));
  services.On(IBadgeService::GetUnreadDirectMessageCountAsync,
              [all](const Caller& caller, const ReadTimes& times) {
                return all(caller, times, {}).UnreadDirectMessageCount;
              });
  services.On(IBadgeService::GetUnreadCircleChatMessageCountAsync,
              [all](const Caller& caller, const ReadTimes& times) {
                return all(caller, {}, times).UnreadCircleChatMessageCount;
              });

  services.On(IBadgeService::GetShareGachaCountAsync, [&](const Caller& caller, int64_t circleId) {
    circles.GetAsMember(circleId, caller.userId);
    return 0;
  });
  services.On(IBadgeService::GetNewContributionRewardCountAsync, [&](const Caller& caller, int64_t circleId) {
    circles.GetAsMember(circleId, caller.userId);
    return raids.CountEarnedRewards(circleId, caller.userId);
  });
}

}
