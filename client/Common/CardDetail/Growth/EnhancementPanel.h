#pragma once

// The level-up panel. A tap on a held item moves one unit into the chosen list, a tap on a chosen one gives a
// unit back; meanwhile the panel shows what the card would become, and the price.

#include "client/Common/CardDetail/Growth/GrowthPanel.h"

namespace engine {
class Effect;
}

namespace Vorn {

// A row of item cells: held ones (UserResourceItem) or chosen ones.
class ChoiceItemList : public engine::Component {
public:
  using CellEvent = std::function<void(ResourceItem&)>;

  // The cells are its children, copied from the first.
  engine::Handle<engine::Object> container;
  FIELDS(container)

  void Initialize();
  // Without `isSub` the cells show tooltips instead of answering taps.
  void Setup(const std::vector<int64_t>& ids, bool isSub);
  ResourceItem& AddResourceItem(int64_t id, bool isSub);
  void RemoveResourceItem(int64_t id);
  void ResetResourceItem(bool inactiveItem);
  // Any tap on a held cell, and any tap on a plain one.
  void SetClickItemEvent(CellEvent event) { onClickItem_ = std::move(event); }
  void SetClickSubButtonEvent(CellEvent event) { onClickSubButton_ = std::move(event); }

  // The cells in use, and those of the last Setup.
  const ResourceCells& Items() const { return items_; }
  const ResourceCells& ChoiceItems() const { return choiceItems_; }
  ResourceItem* GetResourceItem(int64_t id) const { return FindResourceItem(items_, id); }
  bool IsChoiceItem() const { return !items_.empty(); }

private:
  void Connect(ResourceItem& cell);
  void Prepare(ResourceItem& cell, int64_t id, bool isSub);

  ResourceCells items_, choiceItems_;
  CellEvent onClickItem_ = [](auto&) {}, onClickSubButton_ = [](auto&) {};
};

class CharacterCardExpGauge : public engine::Component {
public:
  engine::Handle<engine::Image> fill;
  engine::Handle<CaptionNextLabel> label;
  FIELDS(fill, label)

  void Setup(const VORN::UserCardInfo& info, int64_t addExp);
};

class CharacterCardEnhancementPanel : public GrowthPanel {
public:
  using ModelEffectAction = std::function<void(const std::string& effect)>;

  engine::Handle<CharacterCardNextParameterPanel> nextParameterPanel;
  engine::Handle<ChoiceItemList> heldItemList, chosenItemList;
  engine::Handle<CharacterCardExpGauge> expGauge;
  // Who owns nothing to choose is told where there is more.
  engine::Handle<engine::Object> levelUpEffect, expEffect, noSelectionText, noItemText, shortOfCoinText;
  // The path of the light effect around the figure after a level-up.
  std::string modelEffect = "cards/LevelUpLight";
  engine::Handle<engine::Button> resetButton, recommendationButton;
  BASE(GrowthPanel)
  FIELDS(nextParameterPanel, heldItemList, chosenItemList, expGauge, levelUpEffect, expEffect,
         noSelectionText, noItemText, shortOfCoinText, modelEffect, resetButton, recommendationButton)

  void OnClickEnhancement() { onExecute_(chosenItemList->Items()); }
  void OnClickReset() { ResetResourceList(); }
  void RecommendationSelect();
  OPERATIONS(OnClickEnhancement, OnClickReset, RecommendationSelect)
  void OnClickItem(ResourceItem& cell);
  void OnClickSubButton(ResourceItem& cell);

  void Initialize();
  void Setup(const Card& datum, const std::vector<int64_t>& itemIds, ModelEffectAction modelEffectAction);
  void SetDatum(const Card& datum);
  void SetClickExecuteEnhancementEvent(ExecuteEvent callback) { onExecute_ = std::move(callback); }
  void ResetResourceList();
  void UpdateDisplay() override;
  // Whether it shows the effect of a new level depends on the last prediction, not on the server's reply.
  void StartEnhancementEffect();
  void EndEnhancementEffect();

  bool IsLevelUp() const { return isLevelUp_; }
  bool IsLevelMax() const;
  bool IsChoicedItem() const { return chosenItemList->IsChoiceItem(); }
  bool IsExecuteEnhancement() const { return IsChoicedItem() && IsEnoughGold(); }

  void OnEnabled() override { EndEnhancementEffect(); }

private:
  void OnHoldingsChanged() override;
  // Puts that count on the item's cells in both lists.
  void Choose(int64_t itemId, int64_t count);
  // The experience that brings the card exactly to its highest level.
  int64_t NeededExp() const;

  int64_t exp_ = 0;
  bool isLevelUp_ = false;
  ExecuteEvent onExecute_ = [](auto&) {};
  ModelEffectAction modelEffectAction_ = [](auto&) {};
};

}
