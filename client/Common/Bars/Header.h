#pragma once

// The bar at the top of most screens: who plays, what is in the purse, and the stamina of the circle that was
// out last. It shows what the server last said and never asks by itself; whoever changes the purse sets it up
// again. Its buttons open the main menu, the sale of 煌貨 and the recovery of stamina.

#include "base/Event.h"
#include "client/Common/Bars/HeaderCommunication.h"
#include "client/Common/Gauges/StaminaGauge.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/HeaderService.h"

namespace Vorn {

class MenuDialogContent;

class Header : public HeaderCommunication {
public:
  // What is more is written as the most, with a "+" behind it.
  static constexpr int64_t billingStoneLimit = 9'999'999, gachaStoneLimit = 9'999'999,
                           goldLimit = 999'999'999;

  engine::Handle<engine::Label> userName, userRank, userBillingStone, userGachaStone, userCurrency,
      circleName;
  engine::Handle<PlayerIcon> userProfileIcon;
  // All about the circle, and what stands there while the player has none.
  engine::Handle<engine::Object> userCircleInfo, noCircleInfo;
  engine::Handle<StaminaGauge> gauge;
  // Holds the screen's other gauges, if it has some.
  engine::Handle<engine::Object> circleCellStaminaGauge;
  FIELDS(userName, userRank, userBillingStone, userGachaStone, userCurrency, circleName, userProfileIcon,
         userCircleInfo, noCircleInfo, gauge, circleCellStaminaGauge)

  void ToMenu();
  // The destination "StaminaRecovery" gets a handle of this header.
  void ToStamina();
  // The destination "ShopDialog" gets the std::function<void()> to call after each purchase.
  void ToShop();
  OPERATIONS(ToMenu, ToStamina, ToShop)

  // Also sets itself up again when the player has joined or left a circle.
  void OnStarted() override;
  void Setup(const VORN::Ref<VORN::UserInfo>& info);
  // That circle's stamina was raised with these resources, and the cached header says so already.
  void UpdateStamina(int64_t circleId, const VORN::List<VORN::Ref<VORN::StaminaResourceInfo>>& list);
  // Runs after each purchase that began here, when the bar has been set up again.
  void AddShopDialogBuyAction(std::function<void()> action) { bought_.Add(std::move(action)); }
  // The main menu's body with its honors at work; the account's entries are left to the caller.
  MenuDialogContent& CreateMenu();

private:
  void SetUserPropertyInfo(const VORN::UserInfo& info);
  // The circle whose stamina was used last.
  void SetCircleInfo();
  void ShowCircleInfo(bool isShown);
  void PasswordSetFinish();
  void CompleteBuy();

  base::Event<> bought_;
};

}
