#include "client/Scenes/Raids/Developer/TestCircleRaidSceneController.h"

#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Api/Start/TestStarter.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

void TestCircleRaidSceneController::OnStart() {
  SceneBase::OnStart();
  TestStarter::はじめるよー(Bound(*this, [this] { Start(Initialize()); }));
}

engine::Routine<> TestCircleRaidSceneController::Initialize() {
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    if (!circleId) circleId = circle->Id;
    if (circle->Id == circleId) Delivery::Circle::Select(circle);
  }
  raidHeader->Initialize();
  raidHeader->OnClickViewToggle(true);
  roomList->Initialize();
  roomList->OnClickEntryEvent.Add(Life(), [this](auto& row) { OnClickEntry(row); });
  roomList->OnClickApproveEvent.Add(Life(), [this](auto& row) { OnClickApprove(row); });
  roomList->OnClickDifficultyEvent.Add(Life(), [this](auto& cell) { OnClickDifficulty(cell); });
  lobby->Initialize();

  co_await RaidManager::TransitCircleRaid(nullptr);
  co_await CircleRaidApi::GetRaidInfo(circleId);
}

void TestCircleRaidSceneController::OnClickOpenRaidRoomList() { Start(ShowRooms()); }

engine::Routine<> TestCircleRaidSceneController::ShowRooms() {
  if (!RaidManager::IsConnected()) co_await RaidManager::TransitCircleRaid(nullptr);
  auto rooms = co_await CircleRaidApi::GetRoomList();
  if (!rooms) co_return;
  roomList->Owner().SetActive(true);
  roomList->SetDatum(RaidUtility::ToRows(*rooms));
}

void TestCircleRaidSceneController::OnClickEntry(const RaidRoomCellDatum& row) {
  RaidManager::ClearRoomMembers();
  Start(Enter(CircleRaidApi::JoinRoom(row.roomId)));
}

void TestCircleRaidSceneController::OnClickDifficulty(const RaidDifficultyCellDatum& cell) {
  Start(Enter(CircleRaidApi::CreateAndJoinRoom(cell.battleInfo)));
  DialogManager::Instance()->OnCloseCurrentDialog();
}

engine::Routine<> TestCircleRaidSceneController::Enter(CircleRaidApi::Room entering) {
  if (auto room = co_await std::move(entering)) ShowLobby(*room);
}

void TestCircleRaidSceneController::ShowLobby(const VORN::RoomInfo& room) {
  RaidManager::InitializeRoomMember(room);
  auto whole = RaidUtility::ToRaidStanbyDatum(room);
  RaidStanbyDatum datum{
      .stageName = whole.stageName, .RaidDifficulty = whole.RaidDifficulty, .OperationId = whole.OperationId};
  for (auto& player : whole.entryPlayers)
    datum.entryPlayers.push_back({.id = player.id, .name = player.name});
  roomList->Owner().SetActive(false);
  raidHeader->OnClickViewToggle(false);
  lobby->SetDatum(datum);
}

}
