/*
 * Converts ticks to calendar dates and back through the day count of std::chrono, and between UTC
 * and local time through the C library's time zone. Ticks start at the year 1 but both libraries
 * count from 1970, so each crossing shifts by the epoch. Parts that form no date or time throw,
 * while zone conversions clamp to the years 1 to 9999.
 */
#include "base/Time.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace base {

namespace {

using std::chrono::sys_days;
using std::chrono::year_month_day;

// 719,162 days lie between the first day of the year 1 and 1 January 1970.
constexpr int64_t EpochDays = UnixEpochTicks / TicksPerDay;

DateTime Clamped(int64_t ticks, DateTimeKind kind) {
  return DateTime(std::clamp<int64_t>(ticks, 0, MaxTicks), kind);
}

int64_t DayTicks(int year, int month, int day) {
  year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                      std::chrono::day(unsigned(day))};
  // ok() also accepts years outside 1 to 9999, so these bounds need their own check.
  if (year < 1 || year > 9999 || !date.ok()) throw std::out_of_range("No calendar has this date");
  return (sys_days(date).time_since_epoch().count() + EpochDays) * TicksPerDay;
}

}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : kind_(kind) {
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) {
    throw std::out_of_range("No clock shows this time");
  }
  ticks_ = DayTicks(year, month, day) + TimeSpan::Make(0, hour, minute, second).ticks;
}

DateTime DateTime::FromUnixSeconds(int64_t seconds, int64_t ticks) {
  constexpr int64_t last = MaxTicks / TicksPerSecond - UnixEpochSeconds;
  // Checked before the multiplication below, which could overflow with larger seconds.
  if (seconds < -UnixEpochSeconds || seconds > last || ticks < 0 || ticks >= TicksPerSecond) {
    throw std::out_of_range("The time lies outside the years 1 to 9999");
  }
  return DateTime((seconds + UnixEpochSeconds) * TicksPerSecond + ticks, DateTimeKind::Utc);
}

DateTime DateTime::ToUtc() const {
  if (kind_ == DateTimeKind::Utc) return *this;
  if (ticks_ < 0 || ticks_ > MaxTicks) return Clamped(ticks_, DateTimeKind::Utc);
  auto date = Calendar();
  std::tm clock{};
  clock.tm_year = date.year - 1900;
  clock.tm_mon = date.month - 1;
  clock.tm_mday = date.day;
  clock.tm_hour = Hour();
  clock.tm_min = Minute();
  clock.tm_sec = Second();
  // A negative value lets mktime find out whether summer time applies at that date.
  clock.tm_isdst = -1;
  int64_t seconds = std::mktime(&clock);
  // mktime knows whole seconds only, so the fraction is added back from the ticks.
  return Clamped((seconds + UnixEpochSeconds) * TicksPerSecond + ticks_ % TicksPerSecond, DateTimeKind::Utc);
}

DateTime DateTime::ToLocal() const {
  if (kind_ == DateTimeKind::Local) return *this;
  if (ticks_ < 0 || ticks_ > MaxTicks) return Clamped(ticks_, DateTimeKind::Local);
  std::time_t seconds = UnixSeconds();
  std::tm clock{};
  localtime_r(&seconds, &clock);
  // tm_gmtoff is in seconds east of UTC: 7200 puts the reading two hours ahead.
  return Clamped(ticks_ + clock.tm_gmtoff * TicksPerSecond, DateTimeKind::Local);
}

CalendarDate DateTime::Calendar() const {
  year_month_day date(sys_days(std::chrono::days(ticks_ / TicksPerDay - EpochDays)));
  return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day()))};
}

DateTime DateTime::AddMonths(int months) const {
  auto date = Calendar();
  // Months are counted through from the year 0: January 2024 less one is 24,287, which gives year
  // 2023 and remainder 11, so December.
  int64_t count = int64_t(date.year) * 12 + date.month - 1 + months;
  // The bounds 0 and 10,000 fit an int and are both refused by DayTicks, so a result too far away
  // throws.
  int year = int(std::clamp<int64_t>(count / 12, 0, 10'000));
  int month = int(count % 12) + 1;
  // The 31st of a shorter month is its last day.
  for (int day = date.day;; --day) {
    // From 31 January 2023, one month on, this tries 31, 30 and 29 and settles on 28, which every
    // month has.
    if (day <= 28 || year_month_day(std::chrono::year(year), std::chrono::month(unsigned(month)),
                                    std::chrono::day(unsigned(day)))
                         .ok()) {
      return DateTime(DayTicks(year, month, day) + TimeOfDay().ticks, kind_);
    }
  }
}

DateTimeOffset DateTimeOffset::FromUtc(DateTime utc, int offsetMinutes) {
  return {Clamped(utc.Ticks() + offsetMinutes * TicksPerMinute, DateTimeKind::Unspecified), offsetMinutes};
}

}
