#include "client/Common/CardViews/SortButton.h"

#include <algorithm>

#include "base/StableSort.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

using namespace engine;
using Key = GameSaveDatum::ECardListSort;

namespace {

// The save file may hold any number.
Key SavedKey() {
  Key key = SaveDataUtility::GameSaveDatum.cardListSort;
  return base::EnumName(key).empty() ? Key::Rarity : key;
}

bool IsAscending() { return SaveDataUtility::GameSaveDatum.cardListOrderAscending; }

}

void SortButton::Setup(CardCellData cardList, Callback sortCallback) {
  cardList_ = std::move(cardList);
  SortCallback = std::move(sortCallback);
  button->clicked.AddOnce(this, Life(), [this] { OnClickSort(); });
  Sort();
}

void SortButton::UpdateButtonText() {
  buttonText->SetText(GameSaveDatum::ExchangeSortToName().At(SavedKey()) +
                      (IsAscending() ? "：昇順" : "：降順"));
}

int32_t SortButton::SortOrder(int32_t rarity, const VORN::UserCardInfo& info) {
  if (SavedKey() == Key::Rarity) return rarity;
  auto parameter = CharacterCardUtility::ConvertCharacterParameter(info);
  switch (SavedKey()) {
  case Key::Cost: return parameter.Cost;
  case Key::Level: return parameter.Level;
  case Key::Attack: return parameter.Attack;
  case Key::PhysicalDefense: return parameter.PhysicalDefense;
  case Key::ForceDefense: return parameter.ForceDefense;
  case Key::AttackSpeed: return parameter.AttackSpeed;
  case Key::ResurrectionTime: return parameter.ResurrectionTime;
  case Key::BlockCount: return parameter.BlockCount;
  default: return rarity;
  }
}

void SortButton::Sort() { SortWithFirst({}); }

void SortButton::SortWithFirst(const std::vector<int64_t>& first) {
  UpdateButtonText();
  CardCellData sorted = cardList_;
  base::StableSortBy(sorted, [&](auto& datum) {
    auto card = datum->GetCard();
    int64_t value = card ? SortOrder(datum->GetRarity(), *card) : 0;
    return std::tuple(!std::ranges::count(first, datum->Id), IsAscending() ? value : -value,
                      card ? card->CharacterId : 0);
  });
  SortCallback(sorted);
}

void SortButton::OnClickSort() {
  Handle<CardSortDialogContent> content = Instantiate<CardSortDialogContent>(sortDialog);
  content->Initialize();
  auto onSelect = [self = Handle<SortButton>(this), content](int32_t id) {
    if (id == 1) {
      content->SaveSortOrder();
      if (self.Lives()) self->Sort();
    }
    content->Close();
  };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("ソート", {{0, "閉じる", ButtonType::Negative}, {1, "決定"}}, onSelect), content);
}

void SortToggle::Initialize() {
  auto show = [this](bool isOn) {
    itemLabelOn->Owner().SetActive(isOn);
    itemLabelOff->Owner().SetActive(!isOn);
  };
  toggle->changed.AddOnce(this, Life(), show);
  show(toggle->IsOn());
}

void SortToggle::SetLabelText(const base::Text& text) {
  itemLabelOn->SetText(text);
  itemLabelOff->SetText(text);
}

void CardSortDialogContent::Initialize() {
  for (auto& [name, key] : base::EnumEntries<Key>) {
    auto& choice = Instantiate<SortToggle>(sortToggle, &sortToggleGroup->Owner());
    choice.Initialize();
    choice.SetLabelText(GameSaveDatum::ExchangeSortToName().At(key));
    choice.SetSortType(key);
    choice.toggle->SetOn(key == SavedKey());
    choice.toggle->SetGroup(sortToggleGroup.Get());
  }
  ascendingToggle->Initialize();
  deascendingToggle->Initialize();
  (IsAscending() ? ascendingToggle : deascendingToggle)->toggle->SetOn(true);
}

void CardSortDialogContent::SaveSortOrder() {
  auto& saved = SaveDataUtility::GameSaveDatum;
  if (Toggle* chosen = sortToggleGroup->On())
    saved.cardListSort = chosen->Owner().Get<SortToggle>()->SortType();
  saved.cardListOrderAscending = ascendingToggle->toggle->IsOn();
  SaveDataUtility::CommitGameSaveDatum();
}

}
