#include "client/Common/Overlay/CommunicationNews.h"

#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/People/ReadMark.h"
#include "client/Net/WebApi.h"
#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

namespace {

const VORN::BadgeInfo& Counters() { return *UserData::Instance().BadgeInfo(); }

template <class T> engine::Routine<T> Reply(base::Task<ServiceResult<T>> call) {
  co_await engine::Until([call] { return call.IsDone(); });
  co_return !call.Error() && call.Result().IsSuccess() ? call.Result().Response : T();
}

}

bool CommunicationNews::InCircles() {
  return Counters().UnreadCircleChatMessageCount > 0 || Counters().NewApplicationForCircleCount > 0 ||
         Counters().NewContributionRewardCount > 0;
}

bool CommunicationNews::InDirectMessages() {
  return Counters().UnreadDirectMessageCount > 0 || Counters().DirectMessageRequestCount > 0;
}

bool CommunicationNews::OfFriends() { return Counters().NewFriendRequestCount > 0; }

engine::Routine<> CommunicationNews::Count() {
  // Whatever has just been read is marked as read by then.
  co_await engine::NextFrame();
  if (!WebApi::IsAuthed()) co_return;
  using Partners = VORN::IDirectMessageSettingService;
  auto partners = co_await Reply(WebApi::Call(Partners::GetDirectMessageRelationAsync));
  auto badges = co_await Reply(WebApi::Call(VORN::IBadgeService::GetBadgeInfo, PartnersReadTimes(partners),
                                            CircleUtility::ReadTimes()));
  if (badges) UserData::Instance().UpdateBadgeInfo(badges);
}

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
