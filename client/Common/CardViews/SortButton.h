#pragma once

// Orders a list of cards by the key and direction that the player has saved, and opens the dialog in which
// they are chosen. The list that it keeps is never reordered: every sort starts from the order of Setup.

#include <functional>

#include "client/Common/CardViews/CardCellDatum.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/State/SaveRecords.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class SortButton : public engine::Component {
public:
  using Callback = std::function<void(const CardCellData&)>;

  // The path of the dialog's body.
  std::string sortDialog = "cards/SortDialog";
  engine::Handle<engine::Button> button;
  engine::Handle<engine::Label> buttonText;
  FIELDS(sortDialog, button, buttonText)

  void OnClickSort();

  // Sorts at once. `sortCallback` gets the ordered copy, now and after every later sort.
  virtual void Setup(CardCellData cardList, Callback sortCallback);
  virtual void Sort();
  void UpdateCardList(CardCellData list) { cardList_ = std::move(list); }
  void UpdateButtonText();

  // The value of a card under the saved key.
  static int32_t SortOrder(int32_t rarity, const VORN::UserCardInfo& info);

protected:
  // Cards whose id is in `first` head the list.
  void SortWithFirst(const std::vector<int64_t>& first);

private:
  CardCellData cardList_;
  Callback SortCallback = [](auto&) {};
};

// A toggle of the sort dialog, with one label for each of its states.
class SortToggle : public engine::Component {
public:
  engine::Handle<engine::Toggle> toggle;
  engine::Handle<engine::Label> itemLabelOn, itemLabelOff;
  FIELDS(toggle, itemLabelOn, itemLabelOff)

  void Initialize();
  void SetLabelText(const base::Text& text);
  void SetSortType(GameSaveDatum::ECardListSort type) { sortType_ = type; }
  GameSaveDatum::ECardListSort SortType() const { return sortType_; }

private:
  GameSaveDatum::ECardListSort sortType_{};
};

class CardSortDialogContent : public DialogContent {
public:
  engine::Handle<engine::ToggleGroup> sortToggleGroup;
  engine::Handle<SortToggle> ascendingToggle, deascendingToggle;
  // The path of a key's toggle.
  std::string sortToggle = "cards/sort-toggle";
  FIELDS(sortToggleGroup, ascendingToggle, deascendingToggle, sortToggle)

  void Initialize();
  void SaveSortOrder();
};

}
