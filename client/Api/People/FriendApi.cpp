/*
 * Sends the calls about friends to the server. Approving and rejecting also pass through
 * CountAnswered, which lowers the badge's number of new requests; the other calls leave the badge
 * alone.
 */
#include "client/Api/People/FriendApi.h"

#include <algorithm>

#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IFriendService;

// An answered request is no news any more, on whatever screen it was answered.
static FriendApi::Operation CountAnswered(FriendApi::Operation asking) {
  auto answered = co_await std::move(asking);
  // Looked up after the wait, so the count that is lowered is the one held when the reply arrives.
  auto& waiting = UserData::Instance().BadgeInfo()->NewFriendRequestCount;
  // A failed call leaves the count as it was. The count stops at 0, since the badge may already
  // show 0 when the answer comes.
  if (answered) waiting = std::max(waiting - 1, 0);
  co_return answered;
}

Asking<FriendInfos> FriendApi::GetFriendList() { return WebApi::Ask(IFriendService::GetFriendListAsync); }

Asking<FriendInfos> FriendApi::GetFriendRequestList() {
  return WebApi::Ask(IFriendService::GetFriendRequestListAsync);
}

Asking<VORN::Ref<VORN::UserInfo>> FriendApi::GetFriendDetail(uint64_t userCode) {
  return WebApi::Ask(IFriendService::GetFriendDetailAsync, userCode);
}

FriendApi::Operation FriendApi::SendRequest(uint64_t userCode) {
  return WebApi::Ask(IFriendService::SendRequestAsync, userCode);
}

FriendApi::Operation FriendApi::ApproveRequest(uint64_t userCode) {
  return CountAnswered(WebApi::Ask(IFriendService::ApproveRequestAsync, userCode));
}

FriendApi::Operation FriendApi::RejectRequest(uint64_t userCode) {
  return CountAnswered(WebApi::Ask(IFriendService::RejectRequestAsync, userCode));
}

FriendApi::Operation FriendApi::BreakFriend(uint64_t userCode) {
  return WebApi::Ask(IFriendService::BreakFriendAsync, userCode);
}

}
