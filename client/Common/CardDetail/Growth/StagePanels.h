#pragma once

// The panels of evolution and awakening: what the next stage brings, and its recipe.

#include "client/Common/CardDetail/Growth/GrowthPanel.h"
#include "client/Common/CardDetail/Tabs.h"
#include "client/Common/Parts/LevelLimitView.h"
#include "core/Cards/CharacterCardUtility.h"

namespace Vorn {

class CharacterCardEvolutionPanel : public RecipePanel {
public:
  engine::Handle<CharacterCardNextParameterPanel> nextParameterPanel;
  engine::Handle<SkillDetailItem> newSkill;
  // The reason why the button is disabled.
  engine::Handle<engine::Label> checkText;
  engine::Handle<LevelLimitView> levelLimitView;
  BASE(RecipePanel)
  FIELDS(nextParameterPanel, newSkill, checkText, levelLimitView)

  void OnClickEvolution() { onExecute_(requireItemList->Items()); }
  OPERATIONS(OnClickEvolution)

  // Without a recipe the button stays disabled.
  void Setup(const Card& datum, const std::optional<GrowthCost>& recipe);
  void SetClickExecuteEvolutionEvent(ExecuteEvent callback) { onExecute_ = std::move(callback); }
  void UpdateDisplay() override;

  bool IsLevelCheck() const;
  bool IsItemCheck() const { return CanPay(); }

private:
  void CheckPassiveSkill();
  void SetLevelLabel(int32_t beforeLevel, int32_t afterLevel);
  void SetLevelLimitView(const CharacterCardObzekt::Obzekt& next);

  ExecuteEvent onExecute_ = [](auto&) {};
};

class CharacterCardAwakePanel : public RecipePanel {
public:
  engine::Handle<CharacterCardNextParameterPanel> nextParameterPanel;
  // One mark for each awakening, with the children "Done" and "Next".
  std::vector<engine::Handle<engine::Object>> steps;
  BASE(RecipePanel)
  FIELDS(nextParameterPanel, steps)

  void OnClickAwake() { onExecute_(requireItemList->Items()); }
  OPERATIONS(OnClickAwake)

  void Setup(const Card& datum, const GrowthCost& recipe);
  void SetClickExecuteAwakeEvent(ExecuteEvent callback) { onExecute_ = std::move(callback); }
  void UpdateDisplay() override;

  bool IsExecuteAwake() const;
  static Card CopyInfo(const VORN::UserCardInfo& info) {
    return CharacterCardUtility::CopyUserCardInfo(info);
  }

private:
  ExecuteEvent onExecute_ = [](auto&) {};
};

}
