#include "server/Badges/Badges.h"

#include "server/Chat/Chat.h"
#include "server/World.h"

namespace server {

using namespace VORN;

namespace {

template <class Rooms> int32_t CountUnread(const Rooms& rooms) {
  int32_t count = 0;
  for (auto& room : rooms) count += room->UnreadCount;
  return count;
}

BadgeInfo CountAll(Database& database, const Chat& chat, const Badges& others, int64_t userId,
                   const ReadTimes& partnerTimes, const ReadTimes& circleTimes) {
  auto partners = chat.DirectList(userId, Chat::MostPartners, partnerTimes);
  BadgeInfo badges{.UnreadDirectMessageCount = CountUnread(partners.WhiteList),
                   .UnreadCircleChatMessageCount = CountUnread(chat.CircleList(userId, circleTimes).List),
                   .DirectMessageRequestCount = int32_t(partners.RequestList.size())};
  // The player may be put out of a circle at any moment.
  database.Read([&] { others.Count(userId, badges); });
  return badges;
}

}

void RegisterBadges(World& world) {
  auto& services = world.Get<Services>();
  auto& chat = world.Get<Chat>();
  auto& others = world.Get<Badges>();
  auto& database = world.Get<Database>();
  auto all = [&](const Caller& caller, const ReadTimes& partnerTimes, const ReadTimes& circleTimes) {
    return CountAll(database, chat, others, caller.userId, partnerTimes, circleTimes);
  };
  // One counter of the whole, so that the two never differ.
  auto one = [all](auto BadgeInfo::* counter) {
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
}

}
