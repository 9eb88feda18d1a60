#pragma once

#include "base/Time.h"

namespace server {

// The players' clocks: days begin and periods end by them.
inline constexpr int JapaneseOffset = 9 * 60;

inline base::DateTimeOffset InJapan(base::DateTime utc) {
  return base::DateTimeOffset::FromUtc(utc, JapaneseOffset);
}
// Counts the days, so that each has another number.
inline int64_t JapaneseDay(base::DateTime utc) { return InJapan(utc).Clock().Ticks() / base::TicksPerDay; }

}
