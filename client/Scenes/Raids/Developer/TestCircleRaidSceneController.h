#pragma once

// A developer's scene with the raid header, the room list and the lobby on one screen, outside the overlay.
// It logs in by itself, and ignores failures.

#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Common/RaidViews/RaidHeader.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/Raids/Lobby/RaidStanbyContent.h"
#include "client/Scenes/Raids/Status/RaidRoomList.h"

namespace Vorn {

class TestCircleRaidSceneController : public SceneBase {
public:
  engine::Handle<RaidRoomListContent> roomList;
  engine::Handle<RaidStanbyContent> lobby;
  engine::Handle<RaidHeader> raidHeader;
  // 0 takes the player's first circle.
  int64_t circleId = 0;
  FIELDS(roomList, lobby, raidHeader, circleId)

  void OnStart() override;

  void OnClickOpenRaidRoomList();
  OPERATIONS(OnClickOpenRaidRoomList)
  void OnClickEntry(const RaidRoomCellDatum& row);
  void OnClickApprove(const RaidRoomCellDatum& row) { OnClickEntry(row); }
  void OnClickDifficulty(const RaidDifficultyCellDatum& cell);

private:
  engine::Routine<> Initialize();
  engine::Routine<> ShowRooms();
  engine::Routine<> Enter(CircleRaidApi::Room entering);
  void ShowLobby(const VORN::RoomInfo& room);
};

// Screens that are planned and do nothing yet.
class CircleRaidBoss : public engine::Component {};
class CircleRaidNotification : public engine::Component {};
class CircleRaidQuest : public engine::Component {};
class CircleBattle : public engine::Component {};

}
