#pragma once

// The phone's service for messages from the server. A desktop has none, so this one stands in: it gives each
// installation a token, unless the settings script some trouble. Messages can be handed to it as if they had
// come.

#include <string>

#include "base/Event.h"
#include "base/Members.h"
#include "base/Task.h"
#include "base/Text.h"

namespace Vorn {

struct PushSettings {
  static constexpr const char* Section = "Push";

  // What the device lacks for the service. With anything here it fails its check and gives no token.
  base::Text Missing = "";
  FIELDS(Missing)
};

class PushService {
public:
  // Empty when the service can be used, else what is missing.
  static base::Task<std::string> CheckDependencies();
  // By which the server reaches this device.
  static base::Task<base::Text> GetTokenAsync();

  // With a token that the service has issued anew.
  static base::Event<const base::Text&>& TokenReceived();
  // With the words of the notification.
  static base::Event<const base::Text&>& MessageReceived();
};

}
