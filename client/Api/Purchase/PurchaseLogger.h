/*
 * Puts a purchase tag before each message and hands it to the common log, where errors go out as
 * warnings too.
 */
#pragma once

#include <string>

#include "base/Log.h"

namespace Vorn {

// No line may carry a receipt.
struct PurchaseLogger {
  static void Log(const std::string& message) { base::Log::Info("[Purchase]" + message); }
  static void LogWarning(const std::string& message) {
    base::Log::Warn("<color=yellow>[PurchaseWarning]</color>" + message);
  }
  static void LogError(const std::string& message) {
    base::Log::Warn("<color=red>[PurchaseError]</color>" + message);
  }
};

}
