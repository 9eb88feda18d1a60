#include "client/Api/People/FriendApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

using VORN::IFriendService;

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
  return WebApi::Ask(IFriendService::ApproveRequestAsync, userCode);
}

FriendApi::Operation FriendApi::RejectRequest(uint64_t userCode) {
  return WebApi::Ask(IFriendService::RejectRequestAsync, userCode);
}

FriendApi::Operation FriendApi::BreakFriend(uint64_t userCode) {
  return WebApi::Ask(IFriendService::BreakFriendAsync, userCode);
}

}
