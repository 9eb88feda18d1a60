#pragma once

// The way to the device's store. It is opened once a run, with everything that the game sells there; until
// then nothing can be bought.

#include "client/Api/Purchase/PurchaseObject.h"

namespace Vorn {

class PurchaseManager {
public:
  // Once, at the program's start.
  static void CreatePurchaseObject();
  // Exactly one of the two is called, and both are needed. Without a purchase object that is `failed`.
  static void Setup(PlatformProducts products, std::function<void()> success,
                    std::function<void(InitializationFailureReason)> failed);
  // For the player.
  static base::Text InitializeFailureReasonString(InitializationFailureReason reason);

private:
  static inline engine::Handle<PurchaseObject> purchaseObject_;
};

}
