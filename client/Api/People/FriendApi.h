#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/FriendService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

using FriendInfos = VORN::List<VORN::Ref<VORN::FriendInfo>>;

// Friends and the requests that wait for the player's answer. Players are named by their user codes.
class FriendApi {
public:
  using Done = std::function<void()>;

  static engine::Routine<> GetFriendList(Callback<FriendInfos> done, ErrorCallback fail);
  static engine::Routine<> GetFriendRequestList(Callback<FriendInfos> done, ErrorCallback fail);
  static engine::Routine<> GetFriendDetail(uint64_t userCode, Callback<VORN::Ref<VORN::UserInfo>> done,
                                           ErrorCallback fail);
  static engine::Routine<> SendRequest(uint64_t userCode, Done done, ErrorCallback fail);
  static engine::Routine<> ApproveRequest(uint64_t userCode, Done done, ErrorCallback fail);
  static engine::Routine<> RejectRequest(uint64_t userCode, Done done, ErrorCallback fail);
  static engine::Routine<> BreakFriend(uint64_t userCode, Done done, ErrorCallback fail);
};

}
