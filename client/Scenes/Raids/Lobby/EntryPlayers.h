#pragma once

// The lobby's three seats with their figures, and the footer with the player's decks. The lobby decides what
// a seat holds; these views decide how it looks.

#include <array>

#include "base/Event.h"
#include "client/Api/Raids/RaidStanbyDatum.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class EntryPlayerIcon;
class Honor;
class PartyViewContent;
class PartyViewSpinBox;

class EntryPlayerStateView : public engine::Component {
public:
  engine::Handle<engine::Image> background;
  engine::Handle<engine::Label> stateText;
  FIELDS(background, stateText)

  void SetState(EntryPlayerState state);
};

class EntryPlayerCell : public engine::Component {
public:
  engine::Handle<EntryPlayerIcon> icon;
  engine::Handle<engine::Label> nameText;
  engine::Handle<Honor> honor;
  engine::Handle<EntryPlayerStateView> stateView;
  // Tinted with the player's colour, each keeping its transparency.
  std::vector<engine::Handle<engine::Image>> colourParts;
  engine::Handle<engine::Object> masterMark;
  FIELDS(icon, nameText, honor, stateView, colourParts, masterMark)

  std::function<void()> onClickInvite = [] {}, onClickKick = [] {};
  void OnClickInvite() { onClickInvite(); }
  void OnClickKick() { onClickKick(); }

  void Initialize();
  // `index` is the number of the player's colour.
  void Setup(const Vorn::EntryPlayerDatum& datum, const Vorn::EntryPlayerDatum& selfDatum, int32_t index);
  void OnExternalMatching(const Vorn::EntryPlayerDatum& selfDatum);
  // Only members of the circle cache's list show one.
  void SetHonor();

  const Vorn::EntryPlayerDatum& EntryPlayerDatum() const { return _datum; }

private:
  Vorn::EntryPlayerDatum _datum;
};

class EntryPlayerContent : public engine::Component {
public:
  static constexpr int32_t SeatCount = 3;

  engine::Handle<EntryPlayerCell> playerCell, leftPlayerCell, rightPlayerCell;
  // Where each seat's figure stands.
  std::vector<engine::Handle<engine::Object>> ModelPositons;
  FIELDS(playerCell, leftPlayerCell, rightPlayerCell, ModelPositons)

  void OnEnabled() override;
  void OnDisabled() override;

  // Forced, every figure is made anew; the old one stands until the new one is ready.
  void SetupModel(bool isForceCreateModel);
  void DeleteModel(int32_t index);
  void DestoryModels();

  // In the order of the server's join indices.
  std::array<engine::Handle<EntryPlayerCell>, SeatCount> CellList() const {
    return {playerCell, leftPlayerCell, rightPlayerCell};
  }

private:
  engine::Routine<> CreateModel(int32_t index, VORN::Ref<VORN::UserCardInfo> card);

  std::array<engine::Handle<engine::Object>, SeatCount> _models;
  std::array<engine::Started<>, SeatCount> creating_;
  bool isChangeDisable = false;
};

class PartyEditFooter : public engine::Component {
public:
  // The footer's anchored y while closed and while open.
  static constexpr float PullUpLengthPosY = -350, PullDownLengthPosY = 300;

  engine::Handle<PartyViewSpinBox> partyView;
  engine::Handle<engine::Label> deckNameText;
  // Shown while closed, and while open.
  std::vector<engine::Handle<engine::Object>> arrows;
  FIELDS(partyView, deckNameText, arrows)

  void OnClickDeckView() { SetOpen(!isOpen); }
  OPERATIONS(OnClickDeckView)
  void OnRequestContent(int32_t index, engine::Object& page);
  void OnSelectContent(int32_t index);

  void Initialize();
  void SetPartyView();
  void DisablePartyView() { SetOpen(false); }

  const VORN::Ref<VORN::UserDeckInfo>& CurrentDeck() const { return currentDeck_; }

private:
  void SetOpen(bool open);

  bool isOpen = false;
  VORN::Ref<VORN::UserDeckInfo> currentDeck_;
  engine::Handle<PartyViewContent> currentContent;
};

}
