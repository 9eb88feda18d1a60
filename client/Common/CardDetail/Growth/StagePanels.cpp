/*
 * Drives the panels for evolving and awakening a card, showing its parameters now and after the
 * step. Each Setup stores the card first, since the later steps read `datum_`, then applies the
 * recipe, and redraws last, when the list and the cost are ready. A change in possessions repeats
 * only the recipe and the redraw.
 */
#include "client/Common/CardDetail/Growth/StagePanels.h"

#include <algorithm>
#include <ranges>

#include "base/Format.h"
#include "base/Log.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Files/Theme.h"

namespace Vorn {

using base::Format;
using engine::Theme;
using Rules = CharacterCardUtility;

void CharacterCardEvolutionPanel::Setup(const Card& datum, const std::optional<GrowthCost>& recipe) {
  datum_ = datum;
  ShowLimit(datum->EvolutionCount >= Rules::GetMaxEvolutionCount(*datum));
  SetRecipe(recipe);
  CheckPassiveSkill();
  UpdateDisplay();
}

void CharacterCardEvolutionPanel::CheckPassiveSkill() {
  auto* row = MasterDataCollection::FindCharacterCard(datum_->CharacterCardId);
  auto* next = Rules::GetEvolutionCard(*datum_);
  int64_t newId = 0;
  if (row && next) {
    auto known = row->PassiveSkillIds();
    // Finds a skill that the next card has and this one lacks; 0 is skipped. With 1 and 2 known
    // and 1, 2, 7 next, the result is 7. If several are new, the last one wins.
    for (int64_t id : next->PassiveSkillIds()) {
      if (id != 0 && !std::ranges::count(known, id)) newId = id;
    }
  }
  if (newId && newSkill->SetDatum(VORN::SkillInfo{VORN::SkillType::Passive, newId}, 1, false)) return;
  newSkill->SetDatum(PassiveSkillObzekt::Obzekt{.description = "新規で獲得できるスキルはありません"}, 0,
                     false);
}

bool CharacterCardEvolutionPanel::IsLevelCheck() const {
  return datum_->Level == Rules::GetMaxLevel(datum_->CharacterCardId);
}

void CharacterCardEvolutionPanel::UpdateDisplay() {
  auto* next = Rules::GetEvolutionCard(*datum_);
  if (!next) {
    executeButton->SetInteractable(false);
    return base::Log::Error(Format("Not Found Evolution CharacterCard Id => {0}", datum_->Id));
  }
  // Only the level is replaced, by the highest level of the next card; the other fields are
  // carried over from the present ones.
  auto before = Rules::ConvertCharacterParameter(*datum_), after = before;
  after.Level = next->maxLevel;
  nextParameterPanel->SetDatum(before, after);
  SetLevelLabel(Rules::GetMaxLevel(datum_->CharacterCardId), next->maxLevel);
  bool canEvolve = IsLevelCheck() && IsItemCheck();
  executeButton->SetInteractable(canEvolve);
  // The level takes precedence: the text about coins and materials appears only once the level is
  // reached.
  checkText->SetText(IsLevelCheck() ? "コインか素材が不足しています" : "キャラのレベルが足りません");
  checkText->Owner().SetActive(!canEvolve);
  ShowCost();
  SetLevelLimitView(*next);
}

void CharacterCardEvolutionPanel::SetLevelLabel(int32_t beforeLevel, int32_t afterLevel) {
  ShowStep(beforeLevel, afterLevel);
  // A level 40 card whose limit would go from 50 to 60 gets both numbers in the badge colour. This
  // must follow ShowStep, which sets the colour of the next value itself.
  bool isTooLow = beforeLevel != afterLevel && datum_->Level < beforeLevel;
  levelLabel->SetValueColor(Theme::Colour(isTooLow ? "badge" : "white"));
  if (isTooLow) levelLabel->SetNextLabelColor(Theme::Colour("badge"));
}

void CharacterCardEvolutionPanel::SetLevelLimitView(const CharacterCardObzekt::Obzekt& next) {
  auto* row = MasterDataCollection::FindCharacterCard(datum_->CharacterCardId);
  if (!row) return base::Log::Error(Format("Not Found CharacterCards Id => {0}", datum_->Id));
  auto line = Rules::GetEvolutionCards(*datum_);
  if (line.IsNull())
    return base::Log::Error(Format("Not Found Evolution CharacterCards Id => {0}", datum_->Id));
  // One stage for each star. A longer line begins with a stage that has none.
  std::vector<int32_t> limits;
  // Four stages at rarity 3 drop the first one. The size is cast before the subtraction, because
  // an unsigned 2 - 3 would wrap instead of being raised to 0.
  for (auto* stage : line | std::views::drop(std::max(0, int32_t(line.size()) - row->rarity)))
    limits.push_back(stage->maxLevel);
  // A short line would else show the limits of the card before.
  for (auto& label : levelLimitView->levelLimitLabels) label->SetText("-");
  levelLimitView->Setup(row->rarity, next.evolutionNumber);
  levelLimitView->SetLevelLimitLabel(limits);
}

void CharacterCardAwakePanel::Setup(const Card& datum, const GrowthCost& recipe) {
  datum_ = datum;
  ShowLimit(datum->AwakeCount >= Rules::GetMaxAwakeCount(*datum));
  SetRecipe(recipe);
  UpdateDisplay();
}

bool CharacterCardAwakePanel::IsExecuteAwake() const {
  return datum_->AwakeCount < Rules::GetMaxAwakeCount(*datum_) && CanPay();
}

void CharacterCardAwakePanel::UpdateDisplay() {
  if (!Rules::GetAwakeMaster(*datum_))
    return base::Log::Error(Format("Not Found AwakeMaster CharacterCardId => {0}", datum_->CharacterCardId));
  int32_t count = datum_->AwakeCount, max = Rules::GetMaxAwakeCount(*datum_);
  auto grown = CopyInfo(*datum_);
  // The count is raised on what CopyInfo returns, as `datum_` still serves as the state before the
  // step.
  grown->AwakeCount = std::min(count + 1, max);
  nextParameterPanel->SetDatum(Rules::ConvertCharacterParameter(*datum_),
                               Rules::ConvertCharacterParameter(*grown));
  ShowStep(count, grown->AwakeCount, "+{0}");
  int32_t index = 0;
  for (auto& step : steps) {
    // With a count of 2 and a maximum of 5, steps 0 to 4 are visible, 0 and 1 are done, and 2 is
    // next. The index advances in the last call, after its other uses.
    step->SetActive(index < max);
    step->Child("Done")->SetActive(index < count);
    step->Child("Next")->SetActive(index++ == count);
  }
  executeButton->SetInteractable(IsExecuteAwake());
  ShowCost();
}

}
