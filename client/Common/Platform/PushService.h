#pragma once

// The phone's service for messages from the server. A desktop has none, so this one stands in: it gives each
// installation a token and knows of no trouble. Messages can be handed to it as if they had come.

#include <string>

#include "base/Event.h"
#include "base/Task.h"
#include "base/Text.h"

namespace Vorn {

class PushService {
public:
  // Empty when the service can be used, else what is missing.
  static base::Task<std::string> CheckDependencies();
  // By which the server reaches this device.
  static base::Task<base::Text> GetTokenAsync();

  static base::Event<const base::Text&>& TokenReceived();
  // With the words of the notification.
  static base::Event<const base::Text&>& MessageReceived();
};

}
