#include "server/Chat/Badges.h"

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

}

void RegisterBadges(Services& services, const Chat& chat) {
  auto unreadFromCircles = [&](const Caller& caller, const ReadTimes& times) {
    return CountUnread(chat.CircleList(caller.userId, times).List);
  };
  auto unreadFromPartners = [&](const Caller& caller, const ReadTimes& times) {
    return CountUnread(chat.DirectList(caller.userId, AllPartners, times).WhiteList);
  };
  auto requests = [&](const Caller& caller) {
    return int32_t(chat.DirectList(caller.userId, AllPartners, {}).RequestList.size());
  };
  auto none = [](const Caller&, auto&&...) { return 0; };

  services.On(
      IBadgeService::GetBadgeInfo,
      [=](const Caller& caller, const ReadTimes& partners, const ReadTimes& circles) -> Ref<BadgeInfo> {
        return BadgeInfo{.UnreadDirectMessageCount = unreadFromPartners(caller, partners),
                         .UnreadCircleChatMessageCount = unreadFromCircles(caller, circles),
                         .DirectMessageRequestCount = requests(caller)};
      });
  services.On(IBadgeService::GetUnreadCircleChatMessageCountAsync, unreadFromCircles);
  services.On(IBadgeService::GetUnreadDirectMessageCountAsync, unreadFromPartners);
  services.On(IBadgeService::GetDirectMessageRequestCountAsync, requests);
  services.On(IBadgeService::GetNewApplicationForCircleCountAsync, none);
  services.On(IBadgeService::GetNewPresentCountAsync, none);
  services.On(IBadgeService::GetClearedMissionCountAsync, none);
  services.On(IBadgeService::GetShareGachaCountAsync, none);
  services.On(IBadgeService::GetNewFriendRequestCountAsync, none);
  services.On(IBadgeService::GetNewContributionRewardCountAsync, none);
}

}
