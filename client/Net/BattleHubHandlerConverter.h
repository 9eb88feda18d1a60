#pragma once

#include "client/Net/BattleHubSession.h"

namespace Vorn {

// The room that the player fights in, whichever hub it belongs to: new players have one of their own. To be
// asked after the login only.
class BattleHubHandlerConverter {
public:
  static bool IsTuto();
  static BattleHubSession& Session();

  static int64_t SelfId() { return Session().SelfId; }
  static const base::Text& RoomId() { return Session().RoomId; }
  static auto& RoomMembers() { return Session().RoomMembers; }
  static auto& InviteMembers() { return Session().InviteMembers; }
  static auto& RoomEventReceiver() { return Session().RoomEventReceiver; }
  static auto& MultiBattleEventReceiver() { return Session().MultiBattleEventReceiver; }
  static auto& MultiBattleResultEventReceiver() { return Session().MultiBattleResultEventReceiver; }
  static int32_t GetMemberNo(int64_t userId) { return Session().GetMemberNo(userId); }
  static bool IsRoomAllReady() { return Session().IsRoomAllReady(); }
};

}
