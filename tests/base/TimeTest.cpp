/*
 * These tests pin down calendar arithmetic, conversion between zones and a clock that can be
 * stopped, moved and sped up. The first two work on plain values, and the second counts on a local
 * zone nine hours ahead of UTC. The clock's settings are static and shared by the process, so the
 * last test ends by putting its speed back to 1.
 */
#include "base/Time.h"
#include "base/Clock.h"

#include <gtest/gtest.h>

using namespace base;

namespace {

TEST(Time, KnowsTheCalendar) {
  EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), UnixEpochTicks);
  // The last second begins at 23:59:59, and TicksPerSecond - 1 more ticks reach the last moment
  // there is.
  EXPECT_EQ(DateTime(9999, 12, 31, 23, 59, 59).Ticks() + TicksPerSecond - 1, MaxTicks);
  DateTime leap(2024, 2, 29, 23, 59, 59);
  EXPECT_EQ(leap.Month(), 2);
  EXPECT_EQ(leap.Day(), 29);
  EXPECT_EQ(leap.DayOfWeek(), 4);
  EXPECT_EQ((leap + TimeSpan::FromSeconds(1)).Month(), 3);
  EXPECT_EQ(DateTime(2024, 1, 31).AddMonths(1), DateTime(2024, 2, 29));
  // Two months back from January crosses into 2023, and day 31 is cut to November's 30.
  EXPECT_EQ(DateTime(2024, 1, 31).AddMonths(-2), DateTime(2023, 11, 30));
  // The second argument is in ticks and counts forward, even from a negative second.
  EXPECT_EQ(DateTime::FromUnixSeconds(-1, 5), DateTime(1969, 12, 31, 23, 59, 59) + TimeSpan{5});
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
  EXPECT_THROW(DateTime(2023, 2, 1, 24), std::out_of_range);
  EXPECT_THROW(DateTime(9999, 12, 1).AddMonths(1), std::out_of_range);
  EXPECT_THROW(DateTime::FromUnixSeconds(INT64_MAX), std::out_of_range);
}

// The tests run in Tokyo's time zone.
TEST(Time, GoesBetweenZones) {
  DateTime utc(2024, 5, 1, 20, 0, 0, DateTimeKind::Utc);
  EXPECT_EQ(utc.ToLocal(), DateTime(2024, 5, 2, 5));
  EXPECT_EQ(utc.ToLocal().Kind(), DateTimeKind::Local);
  // A time that is already local must not gain another nine hours.
  EXPECT_EQ(utc.ToLocal().ToLocal(), utc.ToLocal());
  EXPECT_EQ(utc.ToLocal().ToUtc(), utc);
  EXPECT_EQ(DateTime(2024, 5, 2, 5).ToUtc(), utc) << "no stated kind is local";
  // Nine hours before tick 0 would be negative, so the result stops at 0.
  EXPECT_EQ(DateTime().ToUtc().Ticks(), 0) << "the first day has no time before it";

  // 13:00 at minus seven hours is 20:00 UTC, and offsets compare by that moment and not by their
  // clock faces.
  DateTimeOffset there(DateTime(2024, 5, 1, 13), -420);
  EXPECT_EQ(there.ToUtc(), utc);
  EXPECT_EQ(there, DateTimeOffset::FromUtc(utc, 540));
  EXPECT_EQ(DateTimeOffset::FromUtc(utc, 540).Clock(), DateTime(2024, 5, 2, 5));
}

TEST(Clock, CanBeTurned) {
  auto steady = Clock::Steady();
  // At speed 0 only Advance moves the clock, which is why exact equality can be expected below.
  Clock::SetSpeed(0);
  DateTime start(2030, 1, 1, 0, 0, 0, DateTimeKind::Utc);
  Clock::SetUtcNow(start);
  EXPECT_EQ(Clock::UtcNow(), start);
  EXPECT_EQ(Clock::OffsetNow().OffsetMinutes(), 540);
  EXPECT_GE(Clock::Steady(), steady);
  EXPECT_LT(Clock::Steady() - steady, TimeSpan::FromMinutes(5)) << "a new date is no lapse of time";

  steady = Clock::Steady();
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(Clock::UtcNow() - start, TimeSpan::FromHours(1));
  EXPECT_EQ(Clock::Steady() - steady, TimeSpan::FromHours(1));
  // A stopped clock doesn't reach the next second by itself, so the real wait comes out enormous.
  EXPECT_GT(Clock::RealTime(TimeSpan::FromSeconds(1)), TimeSpan::FromDays(1000));
  // 2030 begins at Unix second 1893456000, and the hour advanced above adds 3600.
  EXPECT_EQ(Clock::Shared().substr(0, 18), "1893459600.000000 ");

  Clock::SetSpeed(4);
  EXPECT_EQ(Clock::RealTime(TimeSpan::FromSeconds(1)), TimeSpan::FromMilliseconds(250));
  Clock::SetSpeed(1);
}

}
