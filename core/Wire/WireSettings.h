#pragma once

#include <cstdint>

#include "base/Members.h"
#include "base/Text.h"

namespace Vorn {

// What client and server have agreed on before they first meet, and how long the client waits. The section's
// RootCertificates is read by Util::RootCertificate.
struct WireSettings {
  static constexpr const char* Section = "Wire";

  // The server that names the one to play on. Empty means the local server of this home, wherever it listens.
  base::Text EntryHost = "";
  int32_t Port = 443;
  // The pair for the calls before a session exists: 32 and 16 bytes as hexadecimal digits.
  base::Text PreLoginKey = "5d1c8e07b3f24a96c0e85f7719ad642b8e33f0c4517d9ab62f08d1e6734b95ca";
  base::Text PreLoginIv = "a7402fd95b8c1e63f6093db7c8125e4a";
  // How long a service has for its answer, and for one that honestly takes longer. After so much silence
  // while a hub is to answer, the connection counts as dead.
  int32_t AnswerSeconds = 20, LongAnswerSeconds = 60, SilenceSeconds = 9;
  FIELDS(EntryHost, Port, PreLoginKey, PreLoginIv, AnswerSeconds, LongAnswerSeconds, SilenceSeconds)
};

}
