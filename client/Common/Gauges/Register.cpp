/*
 * Registers the shared gauge components, from the badge to the stamina gauge, under their class
 * names. ColorCode is absent because it is a plain struct of colour helpers and not a component.
 */
#include "client/Common/Gauges/Badge.h"
#include "client/Common/Gauges/FullScreenLoadingBar.h"
#include "client/Common/Gauges/PlayerExpBar.h"
#include "client/Common/Gauges/SplitGauge.h"
#include "client/Common/Gauges/StaminaGauge.h"

namespace Vorn {

void RegisterCommonGauges() {
  using engine::RegisterComponent;
  RegisterComponent<Badge>("Badge");
  RegisterComponent<FullScreenLoadingBar>("FullScreenLoadingBar");
  RegisterComponent<PlayerExpBar>("PlayerExpBar");
  RegisterComponent<SplitGauge>("SplitGauge");
  RegisterComponent<StaminaGauge>("StaminaGauge");
}

}
