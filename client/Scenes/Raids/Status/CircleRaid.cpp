#include "client/Scenes/Raids/Status/CircleRaid.h"

#include <algorithm>

#include "base/StableSort.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/RaidViews/RaidHeader.h"
#include "client/Common/Stamina/StaminaRecovery.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/LastUseDeck.h"

namespace Vorn {

void CircleRaid::OnStart() {
  raidHeader->Initialize();
  raidHeader->WebApiFailedEvent.Add(Life(), Failed());
  raidHeader->OnClickViewToggle(true);
  raidHeader->ViewToggledEvent.Add(Life(), [this](bool isOpen) { FollowHeader(isOpen); });

  auto& list = *raidRoomListContent;
  listInsets_ = list.Owner().Insets();
  list.Initialize();
  list.WebApiFailedEvent.Add(Life(), Failed());
  list.OnClickEntryEvent.Add(Life(), [this](auto& row) { OnClickEntry(row); });
  list.OnClickApproveEvent.Add(Life(), [this](auto& row) { OnClickApprove(row); });
  list.OnClickEntryExternalRoomEvent.Add(Life(), [this] { OnClickEntryExternalRoom(); });
  list.OnClickDifficultyEvent.Add(Life(), [this](auto& cell) { OnClickDifficulty(cell); });
  list.OnClickUpdateEvent.Add(Life(), [this] { OnClickUpdate(); });
}

void CircleRaid::FollowHeader(bool isOpen) {
  // The folded header's tab keeps this much.
  constexpr float tab = 40;
  auto insets = listInsets_;
  if (!isOpen) insets.high.y += raidHeader->PullDownLengthPosY() - tab;
  raidRoomListContent->Owner().SetInsets(insets);
}

void CircleRaid::OnLate() {
  if (listed_ != RaidManager::CircleRaidInfo && !loading_.IsRunning() && !entering_.IsRunning())
    loading_ = Start(GetRooms());
  // Nobody has to ask for it once the full download has ended.
  if (!BackgroundDownloader::Instance()->IsDownloading()) raidRoomListContent->SetBlockActive(false);
}

void CircleRaid::OnClickUpdate() {
  loading_.Stop();
  loading_ = Start(Update());
}

engine::Routine<> CircleRaid::Update() {
  Loading busy;
  co_await GetCircleRaidInfo();
}

engine::Routine<> CircleRaid::GetCircleRaidInfo() {
  if (!RaidManager::IsConnected()) co_await RaidManager::TransitCircleRaid(nullptr);
  if (RaidManager::InRoom() && !co_await CircleRaidApi::LeaveRoom()) WebApiFailed();
  if (!co_await CircleRaidApi::GetRaidInfo(Delivery::Circle::SelectCircleID())) WebApiFailed();
  co_await GetRooms();
}

engine::Routine<> CircleRaid::GetRooms() {
  listed_ = RaidManager::CircleRaidInfo;
  raidRoomListContent->SetBlockActive(BackgroundDownloader::Instance()->IsDownloading());
  auto rooms = co_await CircleRaidApi::GetRoomList();
  rooms ? ShowRooms(*rooms) : WebApiFailed();
}

void CircleRaid::ShowRooms(const VORN::RoomListInfo& rooms) {
  auto rows = RaidUtility::ToRows(rooms);
  if (rooms.IsExistExternalRoom) rows.push_back({.state = RaidRoomState::External});
  SortRoomList(rows);
  raidRoomListContent->SetDatum(rows);
}

void CircleRaid::SortRoomList(std::vector<RaidRoomCellDatum>& rows) {
  using enum RaidRoomState;
  static constexpr RaidRoomState order[] = {Invite, Entry, None, External, Sortie};
  base::StableSortBy(rows, [](auto& row) { return std::ranges::find(order, row.state); });
}

void CircleRaid::OnClickEntry(const RaidRoomCellDatum& row) {
  if (PrepareEntry(row.stamina)) entering_ = Start(Enter(CircleRaidApi::JoinRoom(row.roomId)));
}

void CircleRaid::OnClickEntryExternalRoom() {
  // Which room it will be, and what that costs, the server decides.
  if (!PrepareEntry(1)) return;
  auto deck = LastUseDeck();
  if (!deck) return WebApiFailed();
  auto entering = CircleRaidApi::JoinExternalRoom(Delivery::Circle::SelectCircleID(), deck->Id);
  entering_ = Start(Enter(std::move(entering), true));
}

void CircleRaid::OnClickDifficulty(const RaidDifficultyCellDatum& cell) {
  auto battle = cell.battleInfo;
  auto* row = MasterDataCollection::FindBattle(battle->BattleId);
  DialogManager::Instance()->OnCloseCurrentDialog();
  if (PrepareEntry(row ? row->stamina : 0))
    entering_ = Start(Enter(CircleRaidApi::CreateAndJoinRoom(battle)));
}

bool CircleRaid::PrepareEntry(int32_t stamina) {
  if (entering_.IsRunning()) return false;
  if (!StaminaCheck(stamina)) {
    ConfirmationStaminaHeal();
    return false;
  }
  RaidManager::ClearRoomMembers();
  return true;
}

engine::Routine<> CircleRaid::Enter(CircleRaidApi::Room entering, bool isOutside) {
  // Leaving the screen meanwhile would leave the player in a room that nobody shows.
  Loading busy;
  auto room = co_await std::move(entering);
  // The room may be gone, of which other circles are not told.
  if (!room) co_return OnChangeFailed();
  RaidManager::InitializeRoomMember(*room);
  GotoRoom(*room, isOutside);
}

void CircleRaid::GotoRoom(const VORN::RoomInfo& room, bool isOutside) {
  auto datum = RaidUtility::ToRaidStanbyDatum(room);
  datum.isOutside = isOutside;
  CommunicationSceneController::Instance()->ChangePrefab(
      {"CircleRaidStanby", 5, OverlayTransition::None, datum});
}

bool CircleRaid::StaminaCheck(int32_t stamina) {
  auto& circle = Delivery::Circle::SelectCircle();
  return circle && StaminaIn(circle->Id).value_or(0) >= std::max(stamina, 1);
}

void CircleRaid::ConfirmationStaminaHeal() {
  auto recover = [this] { StaminaRecovery::On(Owner()).OpenSelectUseItem(); };
  DialogManager::Instance()->OpenConfirmation(
      *this, "スタミナ回復", "スタミナが不足しています。\n対象のアイテム、煌貨を使用して回復をしますか？",
      recover, "回復する");
}

}
