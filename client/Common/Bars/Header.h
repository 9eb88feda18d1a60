#pragma once

// The bar at the top of most screens: who plays, what is in the purse, and the stamina of the circle that was
// out last. It shows what the server last said and never asks by itself; whoever changes the purse sets it up
// again.

#include <optional>

#include "base/Time.h"
#include "client/Common/Gauges/StaminaGauge.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "core/Shared/Services/HeaderService.h"

namespace Vorn {

class Header : public engine::Component {
public:
  // What is more is written as the most, with a "+" behind it.
  static constexpr int64_t billingStoneLimit = 9'999'999, gachaStoneLimit = 9'999'999,
                           goldLimit = 999'999'999;

  engine::Handle<engine::Label> userName, userRank, userBillingStone, userGachaStone, userCurrency,
      circleName;
  engine::Handle<PlayerIcon> userProfileIcon;
  // All about the circle; hidden while the player has none.
  engine::Handle<engine::Object> userCircleInfo;
  engine::Handle<StaminaGauge> gauge;
  FIELDS(userName, userRank, userBillingStone, userGachaStone, userCurrency, circleName, userProfileIcon,
         userCircleInfo, gauge)

  void Setup(const VORN::Ref<VORN::UserInfo>& info);

private:
  void SetUserPropertyInfo(const VORN::UserInfo& info);
  // The circle whose stamina was used last.
  void SetCircleInfo();
};

}
