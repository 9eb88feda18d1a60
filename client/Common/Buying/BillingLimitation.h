#pragma once

// Store purchases are limited each month by the player's age bracket. Before a shop shows them it fetches the
// limit, and asks for the bracket when none is registered for this month.

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/ShopService.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class BillingLimitationDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> text;
  // One for each bracket, in the order of ShopUtility::GetAgeType.
  std::vector<engine::Handle<engine::Button>> buttons;
  FIELDS(text, buttons)

  void SetText(bool isActive, const base::Text& value);
  // Without an action the button takes no tap.
  void SetButton(bool isActive, int32_t id, std::function<void(int32_t)> action);
  int32_t ButtonCount() const { return int32_t(buttons.size()); }
};

class BillingLimitationBase : public engine::Component {
public:
  std::string billingLimitationDialogContent = "shop/AgeBracket";
  FIELDS(billingLimitationDialogContent)

  // When the player declines to register, all dialogs close and `closeAction` runs. It may be null.
  engine::Routine<> CheckBillingLimitation(std::function<void()> closeAction);

  // Whether the limit is that of this month and of a known bracket.
  static bool IsRegistered(const VORN::BillingLimitationInfo& info);
  void SelectBillingLimitation(std::function<void()> closeAction);

private:
  void ApproveBillingLimitation(int32_t selectId);
  engine::Routine<> SetBillingLimitation(int32_t selectId);
  void CompleteBillingLimitation(int32_t selectId);
  // A body with that text and only the chosen bracket.
  BillingLimitationDialogContent& CreateSummary(const base::Text& text, int32_t selectId) const;
};

}
