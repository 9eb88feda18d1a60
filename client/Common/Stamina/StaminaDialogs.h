#pragma once

// The three dialog bodies of a stamina recovery: which circle, what pays, how often. StaminaRecovery leads
// through them; the item box uses them for a flow of its own. Each has a Create() that builds its template.

#include "client/Api/Circles/CircleStamina.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/ItemInfo.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class MultiIcon;
class StaminaGauge;

class CircleInfoView : public engine::Component {
public:
  using Action = std::function<void(const VORN::Ref<VORN::CircleInfo>&)>;
  // A circle with this much can't be chosen.
  static constexpr int32_t maxLimitStamina = 5;

  engine::Handle<engine::Label> nameText;
  engine::Handle<engine::Button> selectButton;
  engine::Handle<StaminaGauge> gauge;
  FIELDS(nameText, selectButton, gauge)

  void Select() { callback(keepCircleInfo); }
  OPERATIONS(Select)

  void SetUp(VORN::Ref<VORN::CircleInfo> info, int32_t stamina, Action action);

private:
  VORN::Ref<VORN::CircleInfo> keepCircleInfo;
  Action callback = [](auto&) {};
};

class StaminaUseCircleSelectDialog : public DialogContent {
public:
  engine::Handle<engine::Object> rowParent;
  FIELDS(rowParent)

  static StaminaUseCircleSelectDialog& Create();
  // Circles for which the cached header has no stamina get no row.
  // `callback` gets the circle that the player chooses.
  void SetUp(const VORN::List<VORN::Ref<VORN::CircleInfo>>& infos, const CircleInfoView::Action& callback);
};

using StaminaItemAction =
    std::function<void(const ItemObzekt::Obzekt&, const VORN::Ref<VORN::UserItemInfo>&)>;
using StaminaStoneAction = std::function<void(const base::Text& imagePath)>;

// One way to pay. It is greyed, and its button does nothing, when the player can't afford one use.
class StaminaHealItem : public engine::Component {
public:
  engine::Handle<MultiIcon> icon;
  engine::Handle<engine::Label> effectText, nameText;
  engine::Handle<engine::Button> actionButton;
  engine::Handle<engine::Object> greyOut;
  FIELDS(icon, effectText, nameText, actionButton, greyOut)

  void Choose() {
    if (choose_) choose_();
  }
  OPERATIONS(Choose)

  void SetUpStamina(const ItemObzekt::Obzekt& obzekt, StaminaItemAction callback);
  void SetUpBillingPoint(const base::Text& path, int32_t effectAmount, int32_t consumptionAmount,
                         StaminaStoneAction callback);

private:
  void Show(const base::Text& name, int64_t effect, int64_t owned, std::function<void()> choose);

  std::function<void()> choose_;
};

class StaminaUseItemDialog : public DialogContent {
public:
  // One use of premium stones.
  static constexpr int32_t StoneEffect = 5, StoneCost = 10;

  engine::Handle<engine::Object> rowParent;
  FIELDS(rowParent)

  static StaminaUseItemDialog& Create();
  void SetUp(const StaminaItemAction& itemAction, const StaminaStoneAction& billingStoneAction);
};

class StaminaUseQuantitySelectDialog : public DialogContent {
public:
  static constexpr int32_t maxHealNum = 99, minUseNum = 1;

  engine::Handle<engine::Label> circleNameText, useCountText, beforeText, afterText, healText;
  engine::Handle<MultiIcon> icon;
  engine::Handle<StaminaGauge> gauge;
  engine::Handle<engine::Button> plusButton, minusButton;
  FIELDS(circleNameText, useCountText, beforeText, afterText, healText, icon, gauge, plusButton, minusButton)

  void Plus();
  void Minus();
  OPERATIONS(Plus, Minus)

  static StaminaUseQuantitySelectDialog& Create();
  // An `imagePath` that is a number names an item; any other shows the premium stone.
  void Initialize(const base::Text& name, const base::Text& imagePath, int32_t nowStamina,
                  int64_t haveItemCount, int32_t effectAmount, int32_t consumptionAmount);
  void UpdatePlusButton(bool isActive) { plusButton->SetInteractable(isActive); }
  void UpdateMinusButton(bool isActive) { minusButton->SetInteractable(isActive); }

  int64_t UseResourceCount() const { return int64_t(useCount) * consumptionAmount; }

private:
  bool CanUseOneMore() const;
  void ShowCount();

  int32_t useCount = minUseNum, effectAmount = 0, consumptionAmount = 0, nowStamina = 0;
  int64_t haveItemCount = 0;
};

}
