/*
 * Answers from the counters in UserData whether something waits for the player, and refreshes
 * those counters from the server. Count asks for the direct message partners first, because the
 * badge request sends the time up to which each accepted one was read. The answer then replaces
 * the counters that the yes-or-no methods read.
 */
#include "client/Common/Overlay/CommunicationNews.h"

#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/People/ReadMark.h"
#include "client/Net/WebApi.h"
#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

namespace {

const VORN::BadgeInfo& Counters() { return *UserData::Instance().BadgeInfo(); }

}

bool CommunicationNews::InCircles() {
  return Counters().UnreadCircleChatMessageCount > 0 || Counters().NewApplicationForCircleCount > 0 ||
         Counters().NewContributionRewardCount > 0;
}

bool CommunicationNews::InDirectMessages() {
  return Counters().UnreadDirectMessageCount > 0 || Counters().DirectMessageRequestCount > 0;
}

bool CommunicationNews::OfFriends() { return Counters().NewFriendRequestCount > 0; }

engine::Routine<> CommunicationNews::Count(bool isAskedFor) {
  // Whatever has just been read is marked as read by then.
  co_await engine::NextFrame();
  if (!WebApi::IsAuthed()) co_return;
  using Partners = VORN::IDirectMessageSettingService;
  auto partners = co_await WebApi::AskForResult(Partners::GetDirectMessageRelationAsync);
  if (isAskedFor) partners.Tell();
  auto badges = co_await WebApi::AskForResult(
      VORN::IBadgeService::GetBadgeInfo, PartnersReadTimes(partners.Response), CircleUtility::ReadTimes());
  if (isAskedFor) badges.Tell();
  // The old counters stay as a whole if the badge call fails; a failure of the partners' call
  // alone costs just the direct message count.
  if (!badges.IsSuccess()) co_return;
  // Without the partners' read times, messages that were read long ago count as unread.
  if (!partners.IsSuccess()) badges.Response->UnreadDirectMessageCount = Counters().UnreadDirectMessageCount;
  UserData::Instance().UpdateBadgeInfo(badges.Response);
}

// Entries that are null, lack a user, are not accepted or have an id that ParseId can't read are
// skipped, so one odd entry doesn't spoil the rest.
VORN::ReadTimes CommunicationNews::PartnersReadTimes(
    const VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>& relations) {
  auto times = VORN::ReadTimes::Empty();
  for (auto& relation : relations) {
    if (!relation || !relation->UserInfo) continue;
    if (relation->Relation != VORN::UserDirectMessageRelation::Accept) continue;
    auto& userId = relation->UserInfo->Id;
    if (auto number = CircleUtility::ParseId(userId))
      times.Add(*number, ReadMark(SaveDataUtility::GetTimeToReadDM(userId)));
  }
  return times;
}

}
