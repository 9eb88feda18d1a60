#pragma once

// Times count 100-nanosecond ticks from the first day of the year 1, as the files and the server do. A
// DateTime knows whether its reading is UTC, local or of no stated kind; a DateTimeOffset is a clock reading
// with the minutes by which that clock is ahead of UTC.

#include <compare>
#include <cstdint>
#include <stdexcept>
#include <string>

#include "base/Enum.h"

namespace base {

inline constexpr int64_t TicksPerMillisecond = 10'000;
inline constexpr int64_t TicksPerSecond = 10'000'000;
inline constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
inline constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
inline constexpr int64_t TicksPerDay = 24 * TicksPerHour;
inline constexpr int64_t UnixEpochSeconds = 62'135'596'800;
inline constexpr int64_t UnixEpochTicks = UnixEpochSeconds * TicksPerSecond;
// The last tick of the year 9999.
inline constexpr int64_t MaxTicks = 3'155'378'975'999'999'999;

struct TimeSpan {
  int64_t ticks = 0;

  static constexpr TimeSpan FromMilliseconds(double value) { return {int64_t(value * TicksPerMillisecond)}; }
  static constexpr TimeSpan FromSeconds(double value) { return {int64_t(value * TicksPerSecond)}; }
  static constexpr TimeSpan FromMinutes(double value) { return {int64_t(value * TicksPerMinute)}; }
  static constexpr TimeSpan FromHours(double value) { return {int64_t(value * TicksPerHour)}; }
  static constexpr TimeSpan FromDays(double value) { return {int64_t(value * TicksPerDay)}; }
  static constexpr TimeSpan Make(int days, int hours, int minutes, int seconds = 0) {
    return {days * TicksPerDay + hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond};
  }

  // The whole span in one unit, and its parts as a clock would show them.
  constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
  constexpr double TotalMinutes() const { return double(ticks) / TicksPerMinute; }
  constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
  constexpr int Days() const { return int(ticks / TicksPerDay); }
  constexpr int Hours() const { return int(ticks / TicksPerHour % 24); }
  constexpr int Minutes() const { return int(ticks / TicksPerMinute % 60); }
  constexpr int Seconds() const { return int(ticks / TicksPerSecond % 60); }
  constexpr int Milliseconds() const { return int(ticks / TicksPerMillisecond % 1000); }

  constexpr auto operator<=>(const TimeSpan&) const = default;
  constexpr TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
  constexpr TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
  constexpr TimeSpan operator-() const { return {-ticks}; }
};

ENUM(DateTimeKind, Unspecified, Utc, Local)

struct CalendarDate {
  int year = 1, month = 1, day = 1;
};

class DateTime {
public:
  constexpr DateTime() = default;
  constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
      : ticks_(ticks), kind_(kind) {}
  // Throws std::out_of_range for a date that no calendar has.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);
  // Throws std::out_of_range outside the years 1 to 9999.
  static DateTime FromUnixSeconds(int64_t seconds, int64_t ticks = 0);

  constexpr int64_t Ticks() const { return ticks_; }
  constexpr DateTimeKind Kind() const { return kind_; }
  constexpr DateTime WithKind(DateTimeKind kind) const { return DateTime(ticks_, kind); }
  // By the device's time zone. A time of no stated kind counts as local here, and as UTC in ToLocal.
  DateTime ToUtc() const;
  DateTime ToLocal() const;
  constexpr int64_t UnixSeconds() const { return ticks_ / TicksPerSecond - UnixEpochSeconds; }

  CalendarDate Calendar() const;
  int Year() const { return Calendar().year; }
  int Month() const { return Calendar().month; }
  int Day() const { return Calendar().day; }
  constexpr int Hour() const { return int(ticks_ / TicksPerHour % 24); }
  constexpr int Minute() const { return int(ticks_ / TicksPerMinute % 60); }
  constexpr int Second() const { return int(ticks_ / TicksPerSecond % 60); }
  // Sunday is 0.
  constexpr int DayOfWeek() const { return int((ticks_ / TicksPerDay + 1) % 7); }
  constexpr DateTime Date() const { return DateTime(ticks_ - ticks_ % TicksPerDay, kind_); }
  constexpr TimeSpan TimeOfDay() const { return {ticks_ % TicksPerDay}; }

  DateTime AddMonths(int months) const;
  constexpr DateTime operator+(TimeSpan span) const { return DateTime(ticks_ + span.ticks, kind_); }
  constexpr DateTime operator-(TimeSpan span) const { return DateTime(ticks_ - span.ticks, kind_); }
  constexpr TimeSpan operator-(DateTime other) const { return {ticks_ - other.ticks_}; }
  // Readings are compared as they stand, whatever their kinds.
  constexpr auto operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }
  constexpr bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }

private:
  int64_t ticks_ = 0;
  DateTimeKind kind_ = DateTimeKind::Unspecified;
};

class DateTimeOffset {
public:
  constexpr DateTimeOffset() = default;
  constexpr DateTimeOffset(DateTime clock, int offsetMinutes)
      : clock_(clock.WithKind(DateTimeKind::Unspecified)), offset_(offsetMinutes) {}
  // The same instant as the device's own clock shows it.
  static DateTimeOffset FromUtc(DateTime utc, int offsetMinutes);

  constexpr DateTime Clock() const { return clock_; }
  constexpr int OffsetMinutes() const { return offset_; }
  constexpr DateTime ToUtc() const {
    return DateTime(clock_.Ticks() - offset_ * TicksPerMinute, DateTimeKind::Utc);
  }
  DateTime ToLocal() const { return ToUtc().ToLocal(); }
  constexpr int64_t UnixSeconds() const { return ToUtc().UnixSeconds(); }

  // Instants are compared, not clock readings.
  constexpr auto operator<=>(const DateTimeOffset& other) const { return ToUtc() <=> other.ToUtc(); }
  constexpr bool operator==(const DateTimeOffset& other) const { return ToUtc() == other.ToUtc(); }
  constexpr TimeSpan operator-(const DateTimeOffset& other) const { return ToUtc() - other.ToUtc(); }
  constexpr DateTimeOffset operator+(TimeSpan span) const { return {clock_ + span, offset_}; }

private:
  DateTime clock_;
  int offset_ = 0;
};

}
