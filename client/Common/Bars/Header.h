#pragma once

// The bar at the top of most screens: the player's name, rank and icon, the three currencies, and the stamina
// of the circle that used its stamina last. It reads the cached header, never asks the server for it, and
// shows every change of it by itself. Its buttons open the main menu, the shop for premium stones (煌貨) and
// the recovery of stamina.

#include "base/Event.h"
#include "client/Common/Bars/HeaderCommunication.h"
#include "client/Common/Gauges/StaminaGauge.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/HeaderService.h"

namespace Vorn {

class Header : public HeaderCommunication {
public:
  // A larger amount is shown as this number followed by "+".
  static constexpr int64_t billingStoneLimit = 9'999'999, gachaStoneLimit = 9'999'999,
                           goldLimit = 999'999'999;

  engine::Handle<engine::Label> userName, userRank, userBillingStone, userGachaStone, userCurrency,
      circleName;
  engine::Handle<PlayerIcon> userProfileIcon;
  // The circle's name and stamina, and what is shown instead for a player without a circle.
  engine::Handle<engine::Object> userCircleInfo, noCircleInfo;
  engine::Handle<StaminaGauge> gauge;
  // Contains the other stamina gauges of the screen; may be absent.
  engine::Handle<engine::Object> circleCellStaminaGauge;
  FIELDS(userName, userRank, userBillingStone, userGachaStone, userCurrency, circleName, userProfileIcon,
         userCircleInfo, noCircleInfo, gauge, circleCellStaminaGauge)

  void ToMenu();
  // The destination "StaminaRecovery" gets a handle of this header.
  void ToStamina();
  // The destination "ShopDialog" gets the std::function<void()> to call after each purchase.
  void ToShop();
  OPERATIONS(ToMenu, ToStamina, ToShop)

  void OnFrame() override;
  // To be called once, when the scene's files are there.
  void Setup(const VORN::Ref<VORN::UserInfo>& info);
  // The same now, and not only in the next frame, after that circle's stamina was raised with these
  // resources.
  void UpdateStamina(int64_t circleId, const VORN::List<VORN::Ref<VORN::StaminaResourceInfo>>& list);
  // Runs after each purchase that was opened from this bar, when the bar shows the new amounts.
  void AddShopDialogBuyAction(std::function<void()> action) { bought_.Add(std::move(action)); }

private:
  void SetUserPropertyInfo(const VORN::UserInfo& info);
  // The circle whose stamina was used last.
  void SetCircleInfo();
  void ShowCircleInfo(bool isShown);
  void PasswordSetFinish();
  void CompleteBuy();

  base::Event<> bought_;
  // What was known when the bar was last filled.
  std::string shown_;
};

}
