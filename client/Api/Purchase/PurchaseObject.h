#pragma once

#include <functional>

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

}
