#pragma once

// What the raid screens share for the whole run: whether the player is in a room, the last raid status, and
// the sequence that connects the hubs a raid needs.
//
//   if (!RaidManager::IsConnected()) co_await RaidManager::TransitCircleRaid(nullptr);

#include <functional>

#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class RaidManager {
public:
  // Connects whichever hub is not connected. A failure is shown to the player; the other hubs are tried all
  // the same, and `callback`, which may be null, always runs.
  static engine::Routine<> TransitCircleRaid(std::function<void()> callback);
  static engine::Routine<> ConnectRaidHub();
  static engine::Routine<> ConnectMultiBattleHub();
  static engine::Routine<> ConnectTutorialBattleHub();
  // Both hubs of a circle raid can be called.
  static bool IsConnected();

  // From a successful create or join until a successful leave.
  static bool InRoom();
  static void SetInRoom(bool isInRoom);
  // The hub's pushes keep the list of the room's members up to date. It is cleared before another room is
  // entered, and completed from the reply afterwards.
  static void ClearRoomMembers();
  static void InitializeRoomMember(const VORN::RoomInfo& room);

  static bool IsBoss() {
    return CircleRaidInfo && CircleRaidInfo->RaidState == VORN::CircleRaidState::Bossfight;
  }
  // The player's user id as the hubs write it.
  static int64_t SelfId();

  // Absent until the first status has been fetched.
  static inline VORN::Ref<VORN::CircleRaidInfo> CircleRaidInfo;
};

}
