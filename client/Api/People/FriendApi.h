#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/FriendService.h"

namespace Vorn {

using FriendInfos = VORN::List<VORN::Ref<VORN::FriendInfo>>;

// Friends and the requests that wait for the player's answer. Players are named by their user codes.
class FriendApi {
public:
  using Operation = Asking<VORN::Ref<VORN::FriendOperationResultInfo>>;

  static Asking<FriendInfos> GetFriendList();
  static Asking<FriendInfos> GetFriendRequestList();
  static Asking<VORN::Ref<VORN::UserInfo>> GetFriendDetail(uint64_t userCode);
  static Operation SendRequest(uint64_t userCode);
  static Operation ApproveRequest(uint64_t userCode);
  static Operation RejectRequest(uint64_t userCode);
  static Operation BreakFriend(uint64_t userCode);
};

}
