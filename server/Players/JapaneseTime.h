#pragma once

#include "base/JapaneseTime.h"
#include "server/Transport/Refusal.h"

namespace server {

using base::InJapan, base::JapaneseDay, base::JapaneseOffset;

// A time of day travels as a point in time of which only hour and minute count.
inline base::DateTime TimeOfDay(int32_t hour, int32_t minute) {
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59)
    throw Refusal(InvalidArgument, "時刻が正しくありません。");
  return base::DateTime(2000, 1, 1, hour, minute, 0, base::DateTimeKind::Utc);
}

}
