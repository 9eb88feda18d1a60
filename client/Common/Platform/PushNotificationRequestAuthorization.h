#pragma once

#include <functional>
#include <optional>

#include "base/Task.h"

namespace Vorn {

// The player's permission to be notified. This system asks nobody, and grants it at once.
struct PushNotificationRequestAuthorization {
  static void RequestAuthorization(const std::function<void(bool isGranted)>& callback) { callback(true); }
  // Gives up a request that still waits for the player's answer.
  static void OnApplication_IE() {
    if (token_IE) token_IE->Cancel();
  }

  // Of such a request. There is none as long as nobody is asked.
  static inline std::optional<base::Cancellation> token_IE;
};

}
