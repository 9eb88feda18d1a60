#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "engine/Core/Routine.h"

namespace Vorn {

ENUM(InitializationExecuteStatus, None, Doing, Initialized, Failed = 100)

// Brings the service for pushed messages up. The title does so each time it starts.
class PushMessagingManager {
public:
  // Nothing happens while an earlier call is at work.
  static void Initialize();
  static bool IsInitialized() { return Status == InitializationExecuteStatus::Initialized; }

  static inline InitializationExecuteStatus Status = InitializationExecuteStatus::None;
  // Raised in either case.
  static inline base::Event<> OnCallbackInitialized;

private:
  static engine::Routine<> Check();
};

}
