#include "client/Api/People/FriendApi.h"

#include "client/Api/People/PlainCall.h"

namespace Vorn {

using VORN::IFriendService;

engine::Routine<> FriendApi::GetFriendList(Callback<FriendInfos> done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::GetFriendListAsync), done, fail);
}

engine::Routine<> FriendApi::GetFriendRequestList(Callback<FriendInfos> done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::GetFriendRequestListAsync), done, fail);
}

engine::Routine<> FriendApi::GetFriendDetail(uint64_t userCode, Callback<VORN::Ref<VORN::UserInfo>> done,
                                             ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::GetFriendDetailAsync, userCode), done, fail);
}

engine::Routine<> FriendApi::SendRequest(uint64_t userCode, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::SendRequestAsync, userCode), done, fail);
}

engine::Routine<> FriendApi::ApproveRequest(uint64_t userCode, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::ApproveRequestAsync, userCode), done, fail);
}

engine::Routine<> FriendApi::RejectRequest(uint64_t userCode, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::RejectRequestAsync, userCode), done, fail);
}

engine::Routine<> FriendApi::BreakFriend(uint64_t userCode, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IFriendService::BreakFriendAsync, userCode), done, fail);
}

}
