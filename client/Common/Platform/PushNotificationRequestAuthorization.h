#pragma once

#include <functional>

namespace Vorn {

// The player's permission to be notified. This system asks nobody, and grants it at once.
struct PushNotificationRequestAuthorization {
  static void RequestAuthorization(const std::function<void(bool isGranted)>& callback) { callback(true); }
};

}
