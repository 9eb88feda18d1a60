#pragma once

// The device's store. This machine has none, so one that follows a script stands in: it opens, or refuses to,
// as the setting says.

#include <optional>

#include "base/Enum.h"
#include "base/Members.h"
#include "client/Api/Purchase/PlatformProducts.h"
#include "engine/Core/Routine.h"

namespace Vorn {

ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)

struct StoreSettings {
  static constexpr const char* Section = "Store";

  // The name of an InitializationFailureReason, or empty for a store that opens.
  base::Text Refusal = "";
  FIELDS(Refusal)
};

class Store {
public:
  // Asks the store for these products. Ends with the reason when it doesn't sell them.
  static engine::Routine<std::optional<InitializationFailureReason>> Initialize(PlatformProducts products);
};

}
