#include "client/Scenes/Raids/Status/RaidRoomList.h"

#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

static bool IsRoom(const RaidRoomCellDatum& row) {
  return row.state != RaidRoomState::None && row.state != RaidRoomState::External;
}

void EntryPlayerLlist::SetPlayers(const std::vector<base::Text>& names) {
  for (std::size_t i = 0; i < panels.size(); ++i)
    panels[i]->SetName(i < names.size() ? names[i] : base::Text("―"));
}

void RaidRoomCreateButton::SetText(RaidBossState state) {
  bool isFought = state == RaidBossState::Fighting;
  caption->SetText(isFought                         ? "他部隊がボス迎撃中"
                   : state == RaidBossState::Appear ? "＋ ボスを迎撃する"
                                                    : "＋ ルームを作る");
  caption->SetColour(isFought ? engine::Colour{1, 0, 0, 1} : engine::Colour{1, 1, 1, 1});
}

void RaidRoomCell::SetDatum(const RaidRoomCellDatum& datum) {
  using enum RaidRoomState;
  datum_ = datum;
  room->SetActive(IsRoom(datum));
  createButton->Owner().SetActive(datum.state == None);
  externalButton->SetActive(datum.state == External);
  entryLabel->Owner().SetActive(datum.state == Entry);
  approveLabel->Owner().SetActive(datum.state == Invite);
  sortieMark->SetActive(datum.state == Sortie);
  createButton->SetText(datum.bossState);
  playerList->SetPlayers(datum.playerNames);
  stageNameText->SetText(datum.stageName);
  difficultyLabel->SetDifficulty(datum.difficulty);
  entryLabel->SetValue(std::to_string(datum.stamina));
  approveLabel->SetValue(std::to_string(datum.stamina));
  bossMark->SetActive(datum.state != None && datum.bossState != RaidBossState::None);
}

void RaidRoomListScroll::CreateTable(const std::vector<RaidRoomCellDatum>& rows) {
  // The row without a room leads elsewhere once the boss has come.
  auto key = [](auto& row) {
    return fmt::format("{} {} {}", row.roomId, base::EnumName(row.state), base::EnumName(row.bossState));
  };
  ShowEntries(*content, *rowTemplate, rows, key, [this](RaidRoomCell& cell, auto& datum) {
    cell.OnClickCreateRoomEvent.AddOnce(this, Life(), [this] { OnClickCreateRoomEvent(); });
    cell.OnClickEntryExternalRoomEvent.AddOnce(this, Life(), [this] { OnClickEntryExternalRoomEvent(); });
    cell.OnClickEntryEvent.AddOnce(this, Life(), [this](auto& row) { OnClickEntryEvent(row); });
    cell.OnClickApproveEvent.AddOnce(this, Life(), [this](auto& row) { OnClickApproveEvent(row); });
    cell.SetDatum(datum);
  });
  noRoomNote->SetActive(std::ranges::none_of(rows, IsRoom));
}

void RaidRoomListContent::Initialize() {
  scroll->OnClickCreateRoomEvent.Add(Life(), [this] { OnClickCreateRoom(); });
  scroll->OnClickEntryExternalRoomEvent.Add(Life(), [this] { OnClickEntryExternalRoom(); });
  scroll->OnClickEntryEvent.Add(Life(), [this](auto& row) { OnClickEntry(row); });
  scroll->OnClickApproveEvent.Add(Life(), [this](auto& row) { OnClickApprove(row); });
}

void RaidRoomListContent::OnClickCreateRoom() {
  RaidManager::ClearRoomMembers();
  Start(OfferBattles());
}

engine::Routine<> RaidRoomListContent::OfferBattles() {
  Loading busy;
  auto battles = co_await CircleRaidApi::GetBattleList();
  battles ? ChooseBattle(*battles) : WebApiFailed();
}

void RaidRoomListContent::ChooseBattle(const VORN::BattleGroupInfo& battles) {
  std::vector<RaidDifficultyCellDatum> cells;
  for (auto& battle : battles.List) cells.push_back(RaidUtility::ToDifficultyDellDatum(battle));
  if (!cells.empty() && cells.front().battleInfo->IsBossBattle) return OnClickDifficulty(cells.front());
  // A body goes with its dialog, so each choice has its own.
  auto& body = Instantiate<RaidDifficultySelectContent>("raids/Difficulties");
  body.Initialize();
  body.OnClickDifficulty.Add(Life(), [this](auto& cell) { OnClickDifficulty(cell); });
  body.SetDatum(cells);
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("難易度選択", {{0, "閉じる", ButtonType::Negative}}), body);
}

}
