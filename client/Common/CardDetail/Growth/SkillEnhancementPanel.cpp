/*
 * Lets the player pick a skill, shows the price and result of its next level, and plays the effect
 * of a rise. A click marks the list item and hands its skill and level to the panel, which keeps
 * them in `current_` and redraws from there. Setup has to come before the panel's SetDatum,
 * because it makes the first choice that SelectItemInfo reads.
 */
#include "client/Common/CardDetail/Growth/SkillEnhancementPanel.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Instantiate.h"
#include "core/Cards/SkillUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using namespace engine;

void SkillEnhancementListItem::SetDatum(const VORN::SkillInfo& datum, int32_t level) {
  info_ = {datum, level};
  caption->SetLabel(SkillUtility::GetSkillName(datum));
  caption->SetValue(base::Format("Lv,{0}", level));
  // A missing row gives an empty image id, and then no icon is loaded.
  auto imageOf = [](auto* row) { return row ? row->imageId : base::Text(); };
  auto imageId = datum.SkillType == VORN::SkillType::Passive
                     ? imageOf(MasterDataCollection::FindPassiveSkill(datum.Id))
                     : imageOf(MasterDataCollection::FindActiveSkill(datum.Id));
  icon->SetSkill(imageId.empty() ? nullptr : ResourcesLoader::LoadSkillIcon(imageId));
}

void SkillEnhancementList::Initialize() {
  for (auto& item : items) {
    // `onClick_` is read at the time of the click, so the panel may set its callback after this
    // has run.
    item->SetClickEvent([this, item](auto& skill) {
      SelectSkillItem(*item);
      onClick_(skill);
    });
  }
}

void SkillEnhancementList::Setup(const VORN::UserCardInfo& datum) {
  SetDatum(datum);
  SelectSkillItem(*items.front());
}

void SkillEnhancementList::SetDatum(const VORN::UserCardInfo& datum) {
  auto* row = MasterDataCollection::FindCharacterCard(datum.CharacterCardId);
  if (!row) return base::Log::Error(base::Format("Not Found CharacterCard Id => {0}", datum.CharacterCardId));
  auto item = items.begin();
  // Items and slots advance together, so `items` needs at least as many entries as there are
  // slots. An empty slot is hidden but still uses up its item, which keeps later skills in their
  // places.
  for (auto& slot : SkillSlotsOf(*row, datum)) {
    (*item)->Owner().SetActive(slot.skill.Id > 0 && !slot.isLocked);
    if (slot.skill.Id > 0) (*item)->SetDatum(slot.skill, slot.level);
    ++item;
  }
}

void SkillEnhancementList::SelectSkillItem(SkillEnhancementListItem& item) {
  chosen_ = item;
  for (auto& other : items) {
    MoveSkillItem(*other, other == chosen_ ? SelectItemPositionX : DefaultItemPositionX);
    other->chosenMark->SetActive(other == chosen_);
  }
}

void SkillEnhancementList::MoveSkillItem(SkillEnhancementListItem& item, float x) {
  item.Owner().SetOffset({x, item.Owner().Offset().y});
}

void SkillEnhancementEffectController::ChacgeTextAction(Card cardinfo, CardAction action,
                                                        CardAction finishAction) {
  cardinfo_ = std::move(cardinfo);
  action_ = std::move(action);
  finishAction_ = std::move(finishAction);
}

void SkillEnhancementEffectController::OnExit() {
  if (stopAction == StopAction::Destroy) Owner().Destroy();
  if (stopAction == StopAction::Disable) Owner().SetActive(false);
  finishAction_(cardinfo_);
}

void CharacterCardSkillEnhancementPanel::Initialize() {
  RecipePanel::Initialize();
  skillList->Initialize();
  skillList->SetClickSkillEvent([this](auto& skill) { OnClickSkill(skill); });
}

void CharacterCardSkillEnhancementPanel::Setup(const Card& datum) {
  skillList->Setup(*datum);
  SetDatum(datum);
}

void CharacterCardSkillEnhancementPanel::SetDatum(const Card& datum) {
  datum_ = datum;
  // The list goes first: the chosen item must hold the new level before it is copied into
  // `current_`.
  skillList->SetDatum(*datum);
  OnClickSkill(skillList->SelectItemInfo());
}

void CharacterCardSkillEnhancementPanel::OnClickSkill(const SkillAtLevel& skill) {
  SelectSkill(skill);
  UpdateDisplay();
}

int32_t CharacterCardSkillEnhancementPanel::MaxSkillLevel() const {
  return SkillUtility::GetMaxLevel(current_.first);
}

void CharacterCardSkillEnhancementPanel::UpdateDisplay() {
  auto& [skill, level] = current_;
  // At level 3 of 5 the next level is 4; at 5 it stays 5, and ShowStep colours nothing.
  int32_t max = MaxSkillLevel(), next = std::min(level + 1, max);
  ShowLimit(level >= max);
  // Has to precede IsExecuteEnhance and ShowCost, which read the recipe and its cost. At the limit
  // the old recipe stays, but the level check keeps the button off.
  if (level < max) SetRecipe(SkillUtility::GetEnhanceResources(skill, level));
  skillDetail->SetDatum(skill, std::max(next, 1), true);
  ShowStep(level, next);
  executeButton->SetInteractable(IsExecuteEnhance());
  ShowCost();
}

void CharacterCardSkillEnhancementPanel::StartSkillEnhanceEffect(const Card& cardInfo, CardAction action,
                                                                 CardAction finishAction) {
  auto& controller = Instantiate<SkillEnhancementEffectController>(effect, effectParent.Get());
  currentEffect_ = controller.Owner();
  // `current_` must still hold the level from before the rise, or the effect would show one too
  // many.
  controller.skill->SetDatum(current_.first, current_.second + 1);
  // The last taps on the effect would pay for the next level.
  auto finish = Bound(*this, [this, finishAction = std::move(finishAction)](const Card& card) {
    executeButton->Pause();
    finishAction(card);
  });
  controller.ChacgeTextAction(cardInfo, std::move(action), std::move(finish));
}

void CharacterCardSkillEnhancementPanel::OnDisabled() {
  // The effect may already have destroyed itself in OnExit, hence the check.
  if (currentEffect_.Lives()) currentEffect_->Destroy();
}

}
