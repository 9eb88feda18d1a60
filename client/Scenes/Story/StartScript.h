#pragma once

#include "base/Log.h"
#include "core/Script/Runner.h"

namespace Vorn {

// Validates the loaded script and starts it; its start, end and errors go to the log. False when it isn't
// valid.
inline bool StartScript(Y4::Runner& runner) {
  if (std::vector<std::string> errors; !runner.Validate(errors)) {
    for (auto& error : errors) base::Log::Error(error);
    return false;
  }
  runner.OnStart.Add([](auto&) { base::Log::Info("Start"); });
  runner.OnComplete.Add([](auto&) { base::Log::Info("Complete"); });
  runner.OnError.Add([](auto&, auto& message) { base::Log::Error(message); });
  runner.Start();
  return true;
}

}
