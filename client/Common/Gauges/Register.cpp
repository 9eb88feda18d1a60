#include "client/Common/Gauges/Badge.h"
#include "client/Common/Gauges/FullScreenLoadingBar.h"
#include "client/Common/Gauges/StaminaGauge.h"

namespace Vorn {

void RegisterCommonGauges() {
  engine::RegisterComponent<Badge>("Badge");
  engine::RegisterComponent<FullScreenLoadingBar>("FullScreenLoadingBar");
  engine::RegisterComponent<StaminaGauge>("StaminaGauge");
}

}
