/*
 * Fills the labels and requirement cells that growth panels share, and keeps them in step with
 * what the player owns. OnFrame compares the possessions with those last seen and calls
 * OnHoldingsChanged when they differ; RecipePanel answers by applying its recipe again and then
 * redrawing. SetRecipe writes `currentCost_`, which IsEnoughGold and ShowCost read, so it has to
 * run before them.
 */
#include "client/Common/CardDetail/Growth/GrowthPanel.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Ui/ShowEntries.h"
#include "core/State/UserData.h"
#include "engine/Files/Theme.h"

namespace Vorn {

using engine::Theme;

// The order is fixed, so that SetDatum can compare two results index by index. The cost is divided
// as an integer: 12500 shows as 12.
std::vector<std::pair<CaptionNextLabel*, int64_t>>
CharacterCardNextParameterPanel::Lines(const CharacterParameter& parameter) const {
  return {{&*totalStrengthLabel, parameter.TotalStrength()},
          {&*levelLabel, parameter.Level},
          {&*hitpointLabel, parameter.Hitpoint},
          {&*attackLabel, parameter.Attack},
          {&*defenseLabel, parameter.PhysicalDefense},
          {&*durabilityLabel, parameter.ForceDefense},
          {&*attackSpeedLabel, parameter.AttackSpeed},
          {&*costLabel, parameter.Cost / 1000}};
}

void CharacterCardNextParameterPanel::SetDatum(const CharacterParameter& before,
                                               const CharacterParameter& after) {
  SetBeforeDatum(before);
  SetAfterDatum(after);
  // Both lists hold the same label pointers, so a pair differs only by its value. Costs are
  // compared after the division: 12000 and 12500 count as equal and stay white.
  auto old = Lines(before), next = Lines(after);
  for (std::size_t i = 0; i < old.size(); ++i)
    next[i].first->SetNextLabelColor(Theme::Colour(old[i] == next[i] ? "white" : "rising"));
}

void CharacterCardNextParameterPanel::SetBeforeDatum(const CharacterParameter& parameter) {
  for (auto& [label, value] : Lines(parameter)) label->SetValue(base::ToText(value, "N0"));
}

void CharacterCardNextParameterPanel::SetAfterDatum(const CharacterParameter& parameter) {
  for (auto& [label, value] : Lines(parameter)) label->SetNextValue(base::ToText(value, "N0"));
  respawnTickLabel->SetValue(base::ToText(parameter.ResurrectionTime / 1000, "N0"));
  blockCountLabel->SetValue(base::ToText(parameter.BlockCount, "N0"));
}

ResourceItem* FindResourceItem(const ResourceCells& cells, int64_t id) {
  auto found = std::ranges::find(cells, id, [](auto& cell) { return cell->Id(); });
  return found == cells.end() ? nullptr : found->Get();
}

void RequireItemList::Initialize() {
  for (auto* cell : container->GetAllBelow<ResourceItem>(true)) cell->InactiveSubButton();
}

void RequireItemList::Setup(const std::vector<RequireItemDatum>& requirements) {
  // Without this, AreAllHeld would go on testing the cells of the previous recipe.
  items_.clear();
  auto id = &RequireItemDatum::ContentId;
  ShowEntries<ResourceItem>(*container, requirements, id, [this](ResourceItem& cell, auto& requirement) {
    auto held = Holdings::FindItem(requirement.ContentId);
    cell.SetDatum(requirement.ContentId);
    cell.SetRequireCount(requirement.Amount);
    cell.SetCount(held ? held->Quantity : 0);
    cell.EnableTooltip();
    items_.emplace_back(cell);
  });
}

ResourceItem* RequireItemList::GetResourceItem(int64_t id) const { return FindResourceItem(items_, id); }

// Asks Holdings again instead of trusting the count on the cell. An empty list gives true, so a
// recipe without items depends on the gold alone.
bool RequireItemList::AreAllHeld() const {
  return std::ranges::all_of(items_, [](auto& cell) {
    auto held = Holdings::FindItem(cell->Id());
    return held && held->Quantity >= cell->RequireCount();
  });
}

void GrowthPanel::OnFrame() {
  std::pair owned(UserData::Instance().Revision(), HaveGoldCount());
  // The exchange stores the new pair before the call, so one change is answered once.
  if (std::exchange(shown_, owned) != owned) OnHoldingsChanged();
}

int64_t GrowthPanel::HaveGoldCount() { return Holdings::Gold(); }

void GrowthPanel::ShowLimit(bool isAtLimit) {
  controlArea->SetActive(!isAtLimit);
  limitObject->SetActive(isAtLimit);
}

void GrowthPanel::ShowCost() {
  costLabel->SetValue(std::to_string(HaveGoldCount()));
  costLabel->SetNextValue(std::to_string(currentCost_));
  costLabel->SetNextLabelColor(Theme::Colour(IsEnoughGold() ? "white" : "badge"));
}

void GrowthPanel::ShowStep(int32_t from, int32_t to, const char* format) {
  levelLabel->SetValue(base::Format(format, from));
  levelLabel->SetNextValue(base::Format(format, to));
  levelLabel->SetNextLabelColor(Theme::Colour(from < to ? "rising" : "white"));
}

void RecipePanel::OnHoldingsChanged() {
  // The argument is a copy, so SetRecipe can move it back into `recipe_`.
  SetRecipe(recipe_);
  UpdateDisplay();
}

void RecipePanel::SetRecipe(std::optional<GrowthCost> recipe) {
  recipe_ = std::move(recipe);
  // The defaults only serve the display. `recipe_` itself stays empty, which is what makes CanPay
  // false.
  auto cost = recipe_.value_or(GrowthCost());
  requireItemList->Setup(cost.resources);
  currentCost_ = cost.gold;
}

}
