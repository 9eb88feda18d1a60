#pragma once

// A first design of the rooms, kept for developers: "Room" is a waiting room of the multi-battle hub,
// "RoomList" a list of rooms that nothing fills. They load one another directly, without the back stack.

#include <map>

#include "client/Frame/SceneBase.h"
#include "client/Net/BattleEventReceivers.h"
#include "core/Shared/Hubs/PrototypeHubs.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/InputField.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class PlayerItem : public engine::Component {
public:
  // The placeholder icon shows the first two characters of the name.
  engine::Handle<engine::Label> nameText, iconText;
  engine::Handle<engine::Object> readyMark;
  engine::Handle<engine::Image> background;
  FIELDS(nameText, iconText, readyMark, background)

  void SetName(const base::Text& name);
  void SetReady(bool isReady) { readyMark->SetActive(isReady); }
  void SetPlayerColor(int64_t id);
};

class RoomController : public SceneBase, public IRoomEventReceiver {
public:
  engine::Handle<engine::Label> roomNameText;
  engine::Handle<PlayerItem> playerItemTemplate;
  engine::Handle<engine::Object> playerItemParent;
  engine::Handle<engine::Button> toBattleButton;
  // The curtain.
  engine::Handle<engine::Image> 暗幕;
  FIELDS(roomNameText, playerItemTemplate, playerItemParent, toBattleButton, 暗幕)

  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;

  void ReadyButton();
  void BattleStartButton();
  void Back();
  OPERATIONS(ReadyButton, BattleStartButton, Back)

  void ChengeRoomStatus() override;
  void ToBattle() override;
  void ReceiveStamp(const VORN::Ref<VORN::RoomMember>&, int64_t) override {}
  void Sortie() override {}
  void BreakUp() override {}

private:
  PlayerItem& CreatePlayerItem(const VORN::RoomMember& member);
  engine::Routine<> Leave();

  bool isReady = false;
  std::map<int64_t, engine::Handle<PlayerItem>> playerItems;
};

class RoomItem : public engine::Component {
public:
  engine::Handle<engine::Label> roomNameText, hostNameText, countText;
  engine::Handle<engine::Object> battleMark;
  FIELDS(roomNameText, hostNameText, countText, battleMark)

  void OnClick() { onClick(guid); }
  OPERATIONS(OnClick)

  void Setup(const base::Text& roomName, const base::Text& id, std::function<void(const base::Text&)> action);
  void SetCount(int32_t current, int32_t max);
  void SetHostName(const base::Text& name) { hostNameText->SetText(name); }
  void SetIsBattle(bool isBattle) { battleMark->SetActive(isBattle); }

private:
  base::Text guid;
  std::function<void(const base::Text&)> onClick = [](auto&) {};
};

class RoomListController : public SceneBase {
public:
  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<engine::Object> noRoomNotice, roomItemParent, ticketDialog;
  engine::Handle<RoomItem> roomItemTemplate;
  engine::Handle<engine::InputField> roomNameInput;
  FIELDS(canvasGroup, noRoomNotice, roomItemParent, ticketDialog, roomItemTemplate, roomNameInput)

  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;

  void OpenTicketDialog(bool isOpen) { ticketDialog->SetActive(isOpen); }
  // Uses the ticket for the name in the input field.
  void ConfirmTicket();
  void Back();
  OPERATIONS(OpenTicketDialog, ConfirmTicket, Back)

  // "Updates the rooms": active ones are shown, inactive ones removed.
  void ルーム情報更新(const std::vector<VORN::Hubs::RoomInfo>& rooms);
  void UseTicket(const base::Text& roomName);
  // The server has no calls for these.
  void CreateRoom(const base::Text&) {}
  void CreateRoom_Ticket(const base::Text&) {}
  void JoinRoom(const base::Text&) {}

private:
  void UpdateRoomInfo(const VORN::Hubs::RoomInfo& room);
  RoomItem& CreateRoomItem(const VORN::Hubs::RoomInfo& room);

  // By the room's id.
  std::map<base::Text, engine::Handle<RoomItem>> roomItems;
};

}
