#pragma once

// The panel in which one skill at a time is raised by one level.

#include "client/Common/CardDetail/Growth/GrowthPanel.h"
#include "client/Common/CardDetail/Tabs.h"
#include "client/Common/Icons/SkillIcon.h"

namespace Vorn {

// A skill and its level.
using SkillAtLevel = std::pair<VORN::SkillInfo, int32_t>;
using SkillEvent = std::function<void(const SkillAtLevel&)>;

class SkillEnhancementListItem : public engine::Component {
public:
  engine::Handle<SkillIcon> icon;
  engine::Handle<CaptionLabel> caption;
  engine::Handle<engine::Image> background;
  // Shown on the chosen item.
  engine::Handle<engine::Object> chosenMark;
  FIELDS(icon, caption, background, chosenMark)

  void OnClick() { onClick_(info_); }
  OPERATIONS(OnClick)

  void SetDatum(const VORN::SkillInfo& datum, int32_t level);
  void SetClickEvent(SkillEvent callback) { onClick_ = std::move(callback); }
  void SetBackgroundColor(engine::Colour color) { background->SetColour(color); }
  const SkillAtLevel& Info() const { return info_; }

private:
  SkillAtLevel info_;
  SkillEvent onClick_ = [](auto&) {};
};

class SkillEnhancementList : public engine::Component {
public:
  static constexpr float SelectItemPositionX = -20, DefaultItemPositionX = 20;

  // Active, destruct, five passive skills.
  std::vector<engine::Handle<SkillEnhancementListItem>> items;
  FIELDS(items)

  void Initialize();
  // Chooses the active skill; SetDatum keeps the chosen slot.
  void Setup(const VORN::UserCardInfo& datum);
  void SetDatum(const VORN::UserCardInfo& datum);
  void SelectSkillItem(SkillEnhancementListItem& item);
  void SetClickSkillEvent(SkillEvent callback) { onClick_ = std::move(callback); }
  const SkillAtLevel& SelectItemInfo() const { return chosen_->Info(); }

private:
  static void MoveSkillItem(SkillEnhancementListItem& item, float x);

  engine::Handle<SkillEnhancementListItem> chosen_;
  SkillEvent onClick_ = [](auto&) {};
};

// The short effect after a skill has risen. Its clip calls OnChangeTextAction, then OnExit.
class SkillEnhancementEffectController : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using CardAction = std::function<void(const Card&)>;
  MEMBER_ENUM(StopAction, None, Disable, Destroy)

  // What happens to the object at the end.
  StopAction stopAction = StopAction::Destroy;
  // The skill that rises.
  engine::Handle<SkillEnhancementListItem> skill;
  FIELDS(stopAction, skill)

  void OnChangeTextAction() { action_(cardinfo_); }
  void OnExit();
  OPERATIONS(OnChangeTextAction, OnExit)

  void ChacgeTextAction(Card cardinfo, CardAction action, CardAction finishAction);

private:
  Card cardinfo_;
  CardAction action_ = [](auto&) {}, finishAction_ = [](auto&) {};
};

class CharacterCardSkillEnhancementPanel : public RecipePanel {
public:
  using CardAction = SkillEnhancementEffectController::CardAction;
  using SkillExecuteEvent = std::function<void(const VORN::SkillInfo&, const ResourceCells&)>;

  engine::Handle<SkillEnhancementList> skillList;
  engine::Handle<SkillDetailItem> skillDetail;
  // The path of the effect, and where it is built.
  std::string effect = "cards/SkillUpEffect";
  engine::Handle<engine::Object> effectParent;
  BASE(RecipePanel)
  FIELDS(skillList, skillDetail, effect, effectParent)

  void OnClickSkillEnhance() { onExecute_(current_.first, requireItemList->Items()); }
  OPERATIONS(OnClickSkillEnhance)
  void OnClickSkill(const SkillAtLevel& skill);

  void Initialize();
  void Setup(const Card& datum);
  void SetDatum(const Card& datum);
  void SelectSkill(const SkillAtLevel& skill) { current_ = skill; }
  void UpdateDisplay() override;
  void SetClickExecuteSkillEnhanceEvent(SkillExecuteEvent callback) { onExecute_ = std::move(callback); }
  // `action` runs when the texts are to change, `finishAction` at the end.
  void StartSkillEnhanceEffect(const Card& cardInfo, CardAction action, CardAction finishAction);

  int32_t MaxSkillLevel() const;
  bool IsExecuteEnhance() const { return current_.second < MaxSkillLevel() && CanPay(); }

  void OnDisabled() override;

private:
  SkillAtLevel current_;
  engine::Handle<engine::Object> currentEffect_;
  SkillExecuteEvent onExecute_ = [](auto&&...) {};
};

}
