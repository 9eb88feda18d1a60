#pragma once

// What the raid screens share for the whole run: whether the player is in a room, how the selected circle's
// raid stands, and the sequence that connects the hubs a raid needs.
//
//   if (!RaidManager::IsConnected()) co_await RaidManager::TransitCircleRaid(nullptr);

#include <functional>

#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class RaidManager {
public:
  // Makes the owners that are missing, without connecting them.
  static void CreateHubOwners();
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
  // The player has lately paid for a battle and not seen its result. It is settled also for who was thrown
  // out and stands at home: until then the raid's hub is needed, and each of its pushes may mean rewards.
  static bool AwaitsResult();
  static inline base::DateTime ResultSeenAt;
  // What the hub pushes. Another circle's raid is passed over.
  static void OnUpdateInfo(int64_t circleId, const VORN::Ref<VORN::CircleRaidInfo>& info);
  // The player's user id as the hubs write it.
  static int64_t SelfId();
  // Another player plays.
  static void Forget();

  // A new record after each fetch and each push; screens look once a frame whether it is still the one that
  // they show. Absent before the first.
  static inline VORN::Ref<VORN::CircleRaidInfo> CircleRaidInfo;
};

}
