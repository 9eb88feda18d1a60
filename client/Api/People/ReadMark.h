#pragma once

#include "core/Wire/ServerClock.h"

namespace Vorn {

// Up to when a chat has been read, for the server, from the device's save. Earlier versions saved the time of
// the device's own clock. What they left in the future tells nothing, and the next visit to the chat replaces
// it.
inline base::DateTimeOffset ReadMark(int64_t unixtime) {
  auto tolerance = base::TimeSpan::FromSeconds(60);
  base::DateTimeOffset mark(base::DateTime::FromUnixSeconds(unixtime), 0);
  return mark <= ServerClock::Now() + tolerance ? mark
                                                : base::DateTimeOffset(base::DateTime::FromUnixSeconds(0), 0);
}

}
