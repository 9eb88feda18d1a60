#pragma once

// The list of a circle's raid rooms. Its screen gives it the rows and handles the taps. Only the dialog in
// which the player chooses a new room's battle is opened here.

#include "client/Scenes/Raids/Status/RaidDifficulty.h"

namespace Vorn {

using RaidRoomEvent = base::Event<const RaidRoomCellDatum&>;

class PlayerNamePanel : public engine::Component {
public:
  engine::Handle<engine::Label> nameText;
  FIELDS(nameText)

  void SetName(const base::Text& name) { nameText->SetText(name); }
};

class EntryPlayerLlist : public engine::Component {
public:
  std::vector<engine::Handle<PlayerNamePanel>> panels;
  FIELDS(panels)

  void SetPlayers(const std::vector<base::Text>& names);
};

class RaidRoomCreateButton : public engine::Component {
public:
  engine::Handle<engine::Label> caption;
  FIELDS(caption)

  void SetText(RaidBossState state);
};

class RaidRoomCell : public engine::Component {
public:
  // `room` holds all that a row of an existing room shows.
  engine::Handle<engine::Object> room, externalButton, sortieMark, bossMark;
  engine::Handle<RaidRoomCreateButton> createButton;
  // On the entry button and the approve button.
  engine::Handle<CaptionLabel> entryLabel, approveLabel;
  engine::Handle<EntryPlayerLlist> playerList;
  engine::Handle<engine::Label> stageNameText;
  engine::Handle<RaidDifficultyLabel> difficultyLabel;
  FIELDS(room, externalButton, sortieMark, bossMark, createButton, entryLabel, approveLabel, playerList,
         stageNameText, difficultyLabel)

  base::Event<> OnClickCreateRoomEvent, OnClickEntryExternalRoomEvent;
  RaidRoomEvent OnClickEntryEvent, OnClickApproveEvent;
  void OnClickCreateRoom() {
    if (datum_.bossState != RaidBossState::Fighting) OnClickCreateRoomEvent();
  }
  void OnClickEntry() { OnClickEntryEvent(datum_); }
  void OnClickApprove() { OnClickApproveEvent(datum_); }
  void OnClickEntryExternalRoom() { OnClickEntryExternalRoomEvent(); }
  OPERATIONS(OnClickCreateRoom, OnClickEntry, OnClickApprove, OnClickEntryExternalRoom)

  void SetDatum(const RaidRoomCellDatum& datum);

private:
  RaidRoomCellDatum datum_;
};

class RaidRoomListScroll : public engine::Component {
public:
  engine::Handle<engine::Object> content, blockImage, noRoomNote;
  engine::Handle<RaidRoomCell> rowTemplate;
  FIELDS(content, blockImage, noRoomNote, rowTemplate)

  base::Event<> OnClickCreateRoomEvent, OnClickEntryExternalRoomEvent;
  RaidRoomEvent OnClickEntryEvent, OnClickApproveEvent;

  void CreateTable(const std::vector<RaidRoomCellDatum>& rows);
};

class RaidRoomListContent : public engine::Component {
public:
  engine::Handle<RaidRoomListScroll> scroll;
  FIELDS(scroll)

  RaidRoomEvent OnClickEntryEvent, OnClickApproveEvent;
  RaidDifficultyEvent OnClickDifficultyEvent;
  base::Event<> OnClickEntryExternalRoomEvent, OnClickUpdateEvent, WebApiFailedEvent;

  void OnClickEntry(const RaidRoomCellDatum& row) { OnClickEntryEvent(row); }
  void OnClickApprove(const RaidRoomCellDatum& row) { OnClickApproveEvent(row); }
  void OnClickEntryExternalRoom() { OnClickEntryExternalRoomEvent(); }
  void OnClickDifficulty(const RaidDifficultyCellDatum& cell) { OnClickDifficultyEvent(cell); }
  void OnClickUpdate() { OnClickUpdateEvent(); }
  OPERATIONS(OnClickUpdate)
  // Fetches the battles and lets the player choose; in the boss phase the first one is taken at once.
  void OnClickCreateRoom();
  void WebApiFailed() { WebApiFailedEvent(); }

  void Initialize();
  void SetDatum(const std::vector<RaidRoomCellDatum>& rows) { SetRoomList(rows); }
  void SetRoomList(const std::vector<RaidRoomCellDatum>& rows) { scroll->CreateTable(rows); }
  void SetBlockActive(bool isActive) { scroll->blockImage->SetActive(isActive); }

private:
  engine::Routine<> OfferBattles();
  void ChooseBattle(const VORN::BattleGroupInfo& battles);
};

}
