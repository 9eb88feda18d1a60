#pragma once

// The way to the device's store. It is opened once a run, with everything that the game sells there; until
// then nothing can be bought.

#include "client/Api/Purchase/Store.h"
#include "engine/Core/Object.h"

namespace Vorn {

// Lasts as long as the program, and with it what the store does.
class PurchaseObject : public engine::Component {
public:
  bool IsInitialized() const { return m_InitializeComplete; }
  // When a set-up runs already, its end is told to the newest callers.
  void Setup(PlatformProducts products, std::function<void()> success,
             std::function<void(InitializationFailureReason)> failed);

  std::function<void()> InitializeSuccessEvent;
  std::function<void(InitializationFailureReason)> InitializeFailedEvent;
  PlatformProducts ProductList;

private:
  engine::Routine<> Initialize();

  bool m_InitializeStart = false, m_InitializeComplete = false;
};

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
