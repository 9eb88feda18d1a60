#include "client/Api/Purchase/Store.h"

#include "core/Tools/Settings.h"

namespace Vorn {

engine::Routine<std::optional<InitializationFailureReason>> Store::Initialize(PlatformProducts products) {
  co_await engine::NextFrame();
  auto& refusal = Settings::Of<StoreSettings>().Refusal;
  if (!refusal.empty()) {
    co_return base::ParseEnum<InitializationFailureReason>(refusal).value_or(
        InitializationFailureReason::PurchasingUnavailable);
  }
  if (products.platform_products.empty()) co_return InitializationFailureReason::NoProductsAvailable;
  co_return std::nullopt;
}

}
