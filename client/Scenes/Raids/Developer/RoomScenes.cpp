#include "client/Scenes/Raids/Developer/RoomScenes.h"

#include "base/Format.h"
#include "client/Api/Battle/BattleMode.h"
#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Ui/AddCopy.h"
#include "engine/Core/Scenes.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

namespace {

MultiBattleHubHandler& Hub() { return *MultiBattleHubHandler::Instance; }

// Where the character that follows the first `count` ones begins.
std::size_t EndOfCharacters(std::string_view text, int count) {
  std::size_t end = 0;
  for (; end < text.size(); ++end) {
    bool isContinuation = (text[end] & 0xC0) == 0x80;
    if (!isContinuation && count-- == 0) break;
  }
  return end;
}

}

void PlayerItem::SetName(const base::Text& name) {
  nameText->SetText(name);
  iconText->SetText(std::string(std::string_view(name).substr(0, EndOfCharacters(name, 2))));
}

void PlayerItem::SetPlayerColor(int64_t id) {
  background->SetColour(Battle::ColorPalette::GetPlayerColor(Hub().GetMemberNo(id)));
}

void RoomController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  暗幕->Owner().SetActive(false);
  playerItems.clear();
  roomNameText->SetText("");
  Hub().RoomEventReceiver = this;
  // The members joined before this scene was there to hear of it.
  ChengeRoomStatus();
}

void RoomController::ReadyButton() {
  isReady = !isReady;
  Start(isReady ? CircleRaidApi::RoomReady() : CircleRaidApi::CancelRoomReady());
}

void RoomController::BattleStartButton() { Start(CircleRaidApi::ToBattle()); }

void RoomController::Back() { Start(Leave()); }

engine::Routine<> RoomController::Leave() {
  if (co_await CircleRaidApi::LeaveRoom()) engine::Scenes::Load("RoomList");
}

void RoomController::ToBattle() {
  暗幕->Owner().SetActive(true);
  FadeTo(*暗幕, 1, 0.3f).OnEnd([] {
    Battle::BattleMode::IsMulti = true;
    engine::Scenes::Load("Battle");
  });
}

void RoomController::ChengeRoomStatus() {
  for (auto& [userId, member] : Hub().RoomMembers) {
    auto& item = playerItems.contains(userId) ? *playerItems[userId] : CreatePlayerItem(*member);
    item.SetReady(member->IsRoomReady);
    item.SetPlayerColor(userId);
  }
  std::erase_if(playerItems, [](auto& entry) {
    if (Hub().RoomMembers.Contains(entry.first)) return false;
    entry.second->Owner().Destroy();
    return true;
  });
  toBattleButton->SetInteractable(Hub().IsRoomAllReady());
}

PlayerItem& RoomController::CreatePlayerItem(const VORN::RoomMember& member) {
  auto& item = AddCopy(*playerItemTemplate, *playerItemParent);
  item.SetName(member.Name);
  playerItems[member.UserId] = item;
  return item;
}

void RoomItem::Setup(const base::Text& roomName, const base::Text& id,
                     std::function<void(const base::Text&)> action) {
  guid = id;
  onClick = std::move(action);
  roomNameText->SetText(roomName);
  countText->SetText("人数 -/-");
  SetHostName("");
  SetIsBattle(false);
}

void RoomItem::SetCount(int32_t current, int32_t max) {
  countText->SetText(base::Format("人数 {0}/{1}", current, max));
}

void RoomListController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  noRoomNotice->SetActive(false);
  roomItems.clear();
  canvasGroup->interactable = true;
}

void RoomListController::ルーム情報更新(const std::vector<VORN::Hubs::RoomInfo>& rooms) {
  noRoomNotice->SetActive(false);
  for (auto& room : rooms) {
    if (room.IsActive) {
      UpdateRoomInfo(room);
    } else if (auto item = roomItems.extract(room.Id)) {
      item.mapped()->Owner().Destroy();
    }
  }
}

void RoomListController::UpdateRoomInfo(const VORN::Hubs::RoomInfo& room) {
  auto& item = roomItems.contains(room.Id) ? *roomItems[room.Id] : CreateRoomItem(room);
  item.SetCount(room.現在の人数, room.最大人数);
}

RoomItem& RoomListController::CreateRoomItem(const VORN::Hubs::RoomInfo& room) {
  auto& item = AddCopy(*roomItemTemplate, *roomItemParent);
  item.Setup(room.Id, room.Id, [this](auto& id) { JoinRoom(id); });
  roomItems[room.Id] = item;
  return item;
}

void RoomListController::ConfirmTicket() {
  UseTicket(roomNameInput->GetText());
  OpenTicketDialog(false);
}

void RoomListController::UseTicket(const base::Text& roomName) {
  auto& item = AddCopy(*roomItemTemplate, *roomItemParent);
  item.Setup(roomName, "", [this](auto& id) { CreateRoom_Ticket(id); });
  item.Owner().MoveToFirst();
  item.SetCount(0, 4);
}

void RoomListController::Back() { engine::Scenes::Load("Home"); }

}
