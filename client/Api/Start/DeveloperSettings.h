#pragma once

#include "base/Members.h"
#include "base/Text.h"
#include "core/Wire/Destination.h"

namespace Vorn {

// The servers against which developers try a scene alone. What is left empty means the local server of this
// home.
struct DeveloperSettings {
  static constexpr const char* Section = "Developer";

  base::Text ApiHost = "";
  int32_t ApiPort = 5000;
  // The address below which the game's content is published.
  base::Text ContentAddress = "";
  FIELDS(ApiHost, ApiPort, ContentAddress)

  // The account's credential goes there: in the clear only when it doesn't leave this machine.
  Destination ApiServer() const;
  std::string ResourceServer() const;
};

}
