#include "client/Common/Bars/Header.h"
#include "client/Common/Gauges/StaminaGauge.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Stamina/StaminaRecovery.h"

namespace Vorn {

void RegisterCommonStamina() {
  using engine::RegisterComponent;
  RegisterComponent<CircleInfoView>("CircleInfoView");
  RegisterComponent<StaminaHealItem>("StaminaHealItem");
  RegisterComponent<StaminaUseCircleSelectDialog>("StaminaUseCircleSelectDialog");
  RegisterComponent<StaminaUseItemDialog>("StaminaUseItemDialog");
  RegisterComponent<StaminaUseQuantitySelectDialog>("StaminaUseQuantitySelectDialog");
  Destinations::Register("StaminaRecovery", [](const base::Any& subject) {
    if (auto* header = subject.As<engine::Handle<Header>>())
      StaminaRecovery::On((*header)->Owner()).OpenSelectCircle();
  });
}

}
