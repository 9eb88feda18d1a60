#pragma once

// What time it is for the game server. It decides when a day, a season or a membership ends, while the
// device's clock may be wrong. Each answer of the server says when it was given; until the first one the
// device's clock stands in.

#include <string>

#include "base/JapaneseTime.h"
#include "core/Wire/Channel.h"

namespace Vorn {

class ServerClock {
public:
  // In Japan. It may be a second behind the server, but not ahead of it.
  static base::DateTimeOffset Now();
  // The number of the day in Japan.
  static int64_t Today() { return base::JapaneseDay(Now().ToUtc()); }

  // What the server adds to its answers, as HTTP has it, and what the client reads from them.
  static constexpr const char* HeaderName = "date";
  static std::string HeaderText(base::DateTime utc);
  // `askedAt` is the device's time.
  static void Follow(const Headers& answer, base::DateTime askedAt);
};

}
