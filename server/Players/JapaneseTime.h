#pragma once

#include "base/Time.h"
#include "server/Transport/Refusal.h"

namespace server {

// The players' clocks: days begin and periods end by them.
inline constexpr int JapaneseOffset = 9 * 60;

inline base::DateTimeOffset InJapan(base::DateTime utc) {
  return base::DateTimeOffset::FromUtc(utc, JapaneseOffset);
}
// Counts the days, so that each has another number.
inline int64_t JapaneseDay(base::DateTime utc) { return InJapan(utc).Clock().Ticks() / base::TicksPerDay; }

// A time of day travels as a point in time of which only hour and minute count.
inline base::DateTime TimeOfDay(int32_t hour, int32_t minute) {
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59)
    throw Refusal(InvalidArgument, "時刻が正しくありません。");
  return base::DateTime(2000, 1, 1, hour, minute, 0, base::DateTimeKind::Utc);
}

}
