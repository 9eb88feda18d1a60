#pragma once

// The common part of the four growth panels. A panel computes the price of its step from the tables and the
// cached possessions, and follows those once a frame. Its button hands the items to the card detail, which
// calls the server.

#include <functional>
#include <optional>

#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/Parts/ResourceItem.h"
#include "core/Cards/CharacterParameter.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Controls/Button.h"

namespace Vorn {

using ResourceCells = std::vector<engine::Handle<ResourceItem>>;
using RequireItemDatum = GrowthResource;

// A card's parameters before and after the step.
class CharacterCardNextParameterPanel : public engine::Component {
public:
  engine::Handle<CaptionNextLabel> totalStrengthLabel, levelLabel, hitpointLabel, attackLabel, defenseLabel,
      durabilityLabel, attackSpeedLabel, costLabel;
  engine::Handle<CaptionLabel> respawnTickLabel, blockCountLabel;
  FIELDS(totalStrengthLabel, levelLabel, hitpointLabel, attackLabel, defenseLabel, durabilityLabel,
         attackSpeedLabel, costLabel, respawnTickLabel, blockCountLabel)

  // Also colours the values that change.
  void SetDatum(const CharacterParameter& before, const CharacterParameter& after);
  void SetBeforeDatum(const CharacterParameter& parameter);
  void SetAfterDatum(const CharacterParameter& parameter);

private:
  std::vector<std::pair<CaptionNextLabel*, int64_t>> Lines(const CharacterParameter& parameter) const;
};

// The items that a recipe asks for, each with the quantity held.
class RequireItemList : public engine::Component {
public:
  // The cells are its children, copied from the first.
  engine::Handle<engine::Object> container;
  FIELDS(container)

  void Initialize();
  void Setup(const std::vector<RequireItemDatum>& requirements);

  const ResourceCells& Items() const { return items_; }
  ResourceItem* GetResourceItem(int64_t id) const;
  bool IsChoiceItem() const { return !items_.empty(); }
  // False for an item that the player never had, even when the required amount is 0.
  bool AreAllHeld() const;

private:
  ResourceCells items_;
};

// The first cell with that item, or null.
ResourceItem* FindResourceItem(const ResourceCells& cells, int64_t id);

class GrowthPanel : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using ExecuteEvent = std::function<void(const ResourceCells&)>;

  engine::Handle<CaptionNextLabel> levelLabel, costLabel;
  engine::Handle<engine::Button> executeButton;
  // The first is shown while the card can still grow this way, the second at the limit.
  engine::Handle<engine::Object> controlArea, limitObject;
  FIELDS(levelLabel, costLabel, executeButton, controlArea, limitObject)

  void OnFrame() override;
  virtual void UpdateDisplay() = 0;

  int64_t CurrentCost() const { return currentCost_; }
  static int64_t HaveGoldCount();
  bool IsEnoughGold() const { return HaveGoldCount() >= currentCost_; }

protected:
  // The player owns more or less than when the panel was filled.
  virtual void OnHoldingsChanged() = 0;
  void ShowLimit(bool isAtLimit);
  void ShowCost();
  // "3 → 4" in the level label, with a rising value coloured.
  void ShowStep(int32_t from, int32_t to, const char* format = "{0}");

  Card datum_ = VORN::UserCardInfo{};
  int64_t currentCost_ = 0;

private:
  // The revision of the possessions and the coins, as they are shown.
  std::pair<uint64_t, int64_t> shown_;
};

// A panel whose step has a fixed recipe.
class RecipePanel : public GrowthPanel {
public:
  engine::Handle<RequireItemList> requireItemList;
  BASE(GrowthPanel)
  FIELDS(requireItemList)

  void Initialize() { requireItemList->Initialize(); }

protected:
  void OnHoldingsChanged() override;
  // Without a recipe the list is empty, the cost 0, and the step can't be taken.
  void SetRecipe(std::optional<GrowthCost> recipe);
  bool CanPay() const { return recipe_ && requireItemList->AreAllHeld() && IsEnoughGold(); }

private:
  std::optional<GrowthCost> recipe_;
};

}
