#pragma once

#include <cstdint>
#include <string>

#include "core/Wire/Channel.h"

namespace Vorn {

// Where to connect, and whom to trust there.
struct Destination {
  std::string Host;
  int32_t Port = 0;
  ChannelCredentials Credentials;

  // The entry server: the one of the settings, else the local server of this home, which may have moved since
  // the last look. Without either nobody will answer.
  static Destination Entry();
  // The host that the entry server named. Port and trust stay.
  Destination At(std::string host) const { return {std::move(host), Port, Credentials}; }
};

}
