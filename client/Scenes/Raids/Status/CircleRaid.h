#pragma once

// The raid status screen: how the selected circle's raid stands, and its rooms, which are fetched anew
// whenever the server has told how the raid stands. From here the player creates or enters a room and moves
// on to the lobby. Whoever comes back here while still in a room leaves it.

#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Scenes/Raids/Status/RaidRoomList.h"

namespace Vorn {

class RaidHeader;

class CircleRaid : public CirclePrefabBase {
public:
  engine::Handle<RaidHeader> raidHeader;
  engine::Handle<RaidRoomListContent> raidRoomListContent;
  FIELDS(raidHeader, raidRoomListContent)

  void OnStart() override;
  void OnLate() override;

  void OnClickUpdate();
  OPERATIONS(OnClickUpdate)
  void OnClickEntry(const RaidRoomCellDatum& row);
  void OnClickApprove(const RaidRoomCellDatum& row) { OnClickEntry(row); }
  void OnClickEntryExternalRoom();
  void OnClickDifficulty(const RaidDifficultyCellDatum& cell);

  // Connects, leaves a room, and fetches status and rooms. A step that fails does not stop the next.
  engine::Routine<> GetCircleRaidInfo();
  // Invitations, open rooms, the create row, outside rooms, rooms in battle.
  static void SortRoomList(std::vector<RaidRoomCellDatum>& rows);
  // The player has so much stamina in the selected circle, or at least some.
  static bool StaminaCheck(int32_t stamina);
  void ConfirmationStaminaHeal();
  // `isOutside`: the room belongs to another circle.
  void GotoRoom(const VORN::RoomInfo& room, bool isOutside = false);

private:
  engine::Routine<> Load() override { return GetCircleRaidInfo(); }
  engine::Routine<> Update();
  engine::Routine<> GetRooms();
  void ShowRooms(const VORN::RoomListInfo& rooms);
  // The list takes the place that the header leaves.
  void FollowHeader(bool isOpen);
  // Whether a room may be entered now; offers a recovery when stamina is what is missing.
  bool PrepareEntry(int32_t stamina);
  engine::Routine<> Enter(CircleRaidApi::Room entering, bool isOutside = false);

  engine::Started<> entering_;
  // How the raid stood when the rooms were fetched.
  VORN::Ref<VORN::CircleRaidInfo> listed_;
  engine::Rect listInsets_;
};

}
