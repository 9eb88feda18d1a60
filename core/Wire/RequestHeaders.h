#pragma once

// Beside every call to a service travel the session's token and a few words about the device, in the clear.
// Hub connections carry the token only.

#include <string>
#include <string_view>

#include "core/Wire/Channel.h"

namespace Vorn {

// What the server learns about this device, read from the system on first use.
struct DeviceInfo {
  std::string Name;
  std::string OperatingSystem;
  std::string ApplicationVersion;

  // The game's version. The oldest one that a server admits is its setting `RequiredVersion`.
  static constexpr const char* GameVersion = "1.0.0";

  static DeviceInfo& This();
};

class RequestHeaderFilter {
public:
  // The headers of a service call; without a token, those of a call before the login. What the call brings
  // itself stays as it is.
  static Headers ServiceHeaders(std::string_view accessToken, Headers own = {});
  static Headers HubHeaders(std::string_view accessToken);
};

}
