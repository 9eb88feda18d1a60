#include "client/Common/CardDetail/Growth/EnhancementPanel.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Common/CardDetail/Growth/Recommendation.h"
#include "client/Ui/ShowEntries.h"
#include "core/Cards/CardServiceHelper.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Files/Theme.h"

namespace Vorn {

using namespace engine;

namespace {

const ItemRow* FindItemRow(int64_t id) {
  auto* row = MasterDataCollection::FindItem(id);
  if (!row) base::Log::Error(base::Format("Not Found Item Id => {0}", id));
  return row;
}

}

void ChoiceItemList::Initialize() {
  for (auto* cell : container->GetAllBelow<ResourceItem>(true)) Connect(*cell);
}

void ChoiceItemList::Connect(ResourceItem& cell) {
  auto tapped = [this, isHeld = dynamic_cast<UserResourceItem*>(&cell) != nullptr](const ItemRow* row) {
    if (auto* item = row ? GetResourceItem(row->id) : nullptr)
      (isHeld ? onClickItem_ : onClickSubButton_)(*item);
  };
  cell.SetClickItemEvent(tapped);
  cell.SetClickSubButtonEvent(tapped);
}

void ChoiceItemList::Prepare(ResourceItem& cell, int64_t id, bool isSub) {
  Connect(cell);
  cell.Owner().SetActive(true);
  cell.SetDatum(id);
  if (!isSub) cell.EnableTooltip();
  cell.Count() > 0 ? cell.ActiveSubButton() : cell.InactiveSubButton();
  items_.emplace_back(cell);
}

void ChoiceItemList::Setup(const std::vector<int64_t>& ids, bool isSub) {
  items_.clear();
  ShowEntries<ResourceItem>(*container, ids, [&](ResourceItem& cell, int64_t id) {
    cell.SetCount(0);
    Prepare(cell, id, isSub);
  });
  choiceItems_ = items_;
}

ResourceItem& ChoiceItemList::AddResourceItem(int64_t id, bool isSub) {
  // The cells in use are the first children, since removed ones move to the end.
  auto& cell = *ShowChildren<ResourceItem>(*container, items_.size() + 1).back();
  Prepare(cell, id, isSub);
  return cell;
}

void ChoiceItemList::RemoveResourceItem(int64_t id) {
  auto* cell = GetResourceItem(id);
  if (!cell) return;
  std::erase(items_, Handle<ResourceItem>(cell));
  cell->Owner().SetActive(false);
  cell->Owner().MoveToLast();
}

void ChoiceItemList::ResetResourceItem(bool inactiveItem) {
  for (auto& cell : items_) {
    cell->SetCount(0);
    cell->Owner().SetActive(!inactiveItem);
  }
  if (inactiveItem) items_.clear();
}

void CharacterCardExpGauge::Setup(const VORN::UserCardInfo& info, int64_t addExp) {
  auto [level, rest] = CharacterCardUtility::ConvertLevel(info, addExp);
  auto* step = CharacterCardUtility::GetLevelTable(info, level);
  int64_t whole = step ? step->exp : 0;
  if (whole <= 0 || level >= CharacterCardUtility::GetMaxLevel(info.CharacterCardId)) rest = whole;
  fill->SetFill(whole > 0 ? float(rest) / float(whole) : 1);
  fill->SetColour(Theme::Colour(addExp ? "rising" : "green"));
  label->SetValue(std::to_string(rest));
  label->SetNextValue(std::to_string(whole));
}

void CharacterCardEnhancementPanel::Initialize() {
  for (auto& list : {heldItemList, chosenItemList}) {
    list->Initialize();
    list->SetClickItemEvent([this](auto& cell) { OnClickItem(cell); });
    list->SetClickSubButtonEvent([this](auto& cell) { OnClickSubButton(cell); });
  }
  noSelectionText->SetActive(false);
  noItemText->SetActive(false);
  shortOfCoinText->SetActive(false);
}

void CharacterCardEnhancementPanel::Setup(const Card& datum, const std::vector<int64_t>& itemIds,
                                          ModelEffectAction modelEffectAction) {
  SetDatum(datum);
  heldItemList->Setup(itemIds, true);
  chosenItemList->Setup({}, true);
  ResetResourceList();
  modelEffectAction_ = std::move(modelEffectAction);
}

void CharacterCardEnhancementPanel::SetDatum(const Card& datum) {
  datum_ = datum;
  auto* row = MasterDataCollection::FindCharacterCard(datum->CharacterCardId);
  if (!row)
    return base::Log::Error(base::Format("Not Found CharacterCard Id => {0}", datum->CharacterCardId));
  ShowLimit(datum->Level >= row->maxLevel);
}

void CharacterCardEnhancementPanel::ResetResourceList() {
  heldItemList->ResetResourceItem(false);
  chosenItemList->ResetResourceItem(true);
  exp_ = 0;
  UpdateDisplay();
}

bool CharacterCardEnhancementPanel::IsLevelMax() const {
  return CharacterCardUtility::ConvertLevel(*datum_, exp_).first >=
         CharacterCardUtility::GetMaxLevel(datum_->CharacterCardId);
}

void CharacterCardEnhancementPanel::UpdateDisplay() {
  currentCost_ = CardServiceHelper::CalcCostToEnhance(datum_->Level, exp_);
  auto grown = CharacterCardUtility::CopyUserCardInfo(*datum_);
  grown->Level = CharacterCardUtility::ConvertLevel(*datum_, exp_).first;
  isLevelUp_ = grown->Level != datum_->Level;
  nextParameterPanel->SetDatum(CharacterCardUtility::ConvertCharacterParameter(*datum_),
                               CharacterCardUtility::ConvertCharacterParameter(*grown));
  ShowStep(datum_->Level, grown->Level);
  levelLabel->SetValue(std::to_string(CharacterCardUtility::GetMaxLevel(datum_->CharacterCardId)));
  executeButton->SetInteractable(IsExecuteEnhancement());
  resetButton->SetInteractable(IsChoicedItem());
  recommendationButton->SetInteractable(!IsLevelMax() && IsEnoughGold());
  bool ownsSome = std::ranges::any_of(heldItemList->ChoiceItems(), [](auto& cell) {
    auto held = Holdings::FindItem(cell->Id());
    return held && held->Quantity > 0;
  });
  noSelectionText->SetActive(!IsChoicedItem() && ownsSome);
  noItemText->SetActive(!ownsSome);
  shortOfCoinText->SetActive(!IsEnoughGold());
  ShowCost();
  expGauge->Setup(*datum_, exp_);
}

void CharacterCardEnhancementPanel::Choose(int64_t itemId, int64_t count) {
  if (auto* held = heldItemList->GetResourceItem(itemId)) held->SetCount(count);
  auto* chosen = chosenItemList->GetResourceItem(itemId);
  if (!chosen) chosen = &chosenItemList->AddResourceItem(itemId, true);
  chosen->SetCount(count);
  chosen->ActiveSubButton();
  if (count == 0) chosenItemList->RemoveResourceItem(itemId);
}

void CharacterCardEnhancementPanel::OnHoldingsChanged() {
  for (auto& cell : heldItemList->Items()) {
    auto held = Holdings::FindItem(cell->Id());
    int64_t count = std::min(cell->Count(), held ? held->Quantity : 0);
    if (auto* row = count < cell->Count() ? FindItemRow(cell->Id()) : nullptr) {
      exp_ -= (cell->Count() - count) * row->effectValue1;
      Choose(cell->Id(), count);
    }
    cell->SetCount(count);
  }
  UpdateDisplay();
}

void CharacterCardEnhancementPanel::OnClickItem(ResourceItem& cell) {
  auto held = Holdings::FindItem(cell.Id());
  if (held && held->Quantity > cell.Count()) {
    auto* row = FindItemRow(cell.Id());
    // The unit that crosses the highest level is still taken.
    if (!row || IsLevelMax()) return;
    exp_ += row->effectValue1;
    Choose(cell.Id(), cell.Count() + 1);
  }
  UpdateDisplay();
}

void CharacterCardEnhancementPanel::OnClickSubButton(ResourceItem& cell) {
  auto* row = FindItemRow(cell.Id());
  if (!row || cell.Count() < 1) return;
  exp_ -= row->effectValue1;
  Choose(cell.Id(), cell.Count() - 1);
  UpdateDisplay();
}

int64_t CharacterCardEnhancementPanel::NeededExp() const {
  auto* row = MasterDataCollection::FindCharacterCard(datum_->CharacterCardId);
  if (!row) return 0;
  int64_t needed = -datum_->Exp;
  int32_t level = 0;
  for (auto* step : MasterDataCollection::FindLevelTableByGroupId(row->levelTableGroupId)) {
    if (++level >= datum_->Level && level < row->maxLevel) needed += step->exp;
  }
  return needed;
}

void CharacterCardEnhancementPanel::RecommendationSelect() {
  ResetResourceList();
  std::vector<ExpItem> items;
  for (auto& cell : heldItemList->ChoiceItems()) {
    auto held = Holdings::FindItem(cell->Id());
    auto* row = held ? FindItemRow(cell->Id()) : nullptr;
    if (row) items.push_back({row->id, cell->Rarity(), row->effectValue1, held->Quantity});
  }
  auto isAffordable = [this, gold = HaveGoldCount()](int64_t exp) {
    return gold >= CardServiceHelper::CalcCostToEnhance(datum_->Level, exp);
  };
  for (auto [id, count] : RecommendExpItems(items, NeededExp(), isAffordable)) {
    exp_ += count * FindItemRow(id)->effectValue1;
    Choose(id, count);
  }
  UpdateDisplay();
}

void CharacterCardEnhancementPanel::StartEnhancementEffect() {
  EndEnhancementEffect();
  (isLevelUp_ ? levelUpEffect : expEffect)->SetActive(true);
  if (isLevelUp_) modelEffectAction_(modelEffect);
}

void CharacterCardEnhancementPanel::EndEnhancementEffect() {
  levelUpEffect->SetActive(false);
  expEffect->SetActive(false);
}

}
