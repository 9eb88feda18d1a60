#pragma once

// The game's calendar is Japan's, wherever the server and the players are: days begin by it, periods end by
// it, and times are shown in it.

#include "base/Time.h"

namespace base {

inline constexpr int JapaneseOffset = 9 * 60;

inline DateTimeOffset InJapan(DateTime utc) { return DateTimeOffset::FromUtc(utc, JapaneseOffset); }
// Counts the days, so that each has another number.
inline int64_t JapaneseDay(DateTime utc) { return InJapan(utc).Clock().Ticks() / TicksPerDay; }

}
