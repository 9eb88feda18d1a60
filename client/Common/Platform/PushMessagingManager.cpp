#include "client/Common/Platform/PushMessagingManager.h"

#include "base/Log.h"
#include "client/Common/Platform/PushService.h"

namespace Vorn {

void PushMessagingManager::Initialize() {
  if (Status == InitializationExecuteStatus::Doing) return;
  Status = InitializationExecuteStatus::Doing;
  engine::StartRoutine(Check());
}

engine::Routine<> PushMessagingManager::Check() {
  std::string missing = "an error";
  try {
    missing = co_await PushService::CheckDependencies();
  } catch (...) {
    base::Log::CurrentException("checking the push service");
  }
  if (!missing.empty()) base::Log::Error("The push service can't be used: " + missing);
  Status = missing.empty() ? InitializationExecuteStatus::Initialized : InitializationExecuteStatus::Failed;
  OnCallbackInitialized();
}

}
