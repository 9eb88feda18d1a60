/*
 * Checks that ServerClock takes its time from the date header of answers, and that its day is
 * Japan's. The local clock stands still and is 400 days ahead, so a right time can only come from
 * the header.
 */
#include "core/Wire/ServerClock.h"

#include <gtest/gtest.h>

#include "base/Clock.h"

using namespace Vorn;
using base::Clock, base::DateTime, base::TimeSpan;

TEST(ServerClock, FollowsTheDateOfTheAnswers) {
  Clock::SetSpeed(0);
  auto server = DateTime(2026, 12, 31, 15, 4, 5, base::DateTimeKind::Utc);
  Clock::SetUtcNow(server + TimeSpan::FromDays(400));
  EXPECT_EQ(ServerClock::HeaderText(server), "Thu, 31 Dec 2026 15:04:05 GMT");
  auto follow = [](DateTime written, double secondsAgo) {
    ServerClock::Follow({{"grpc-encoding", "identity"}, {"date", ServerClock::HeaderText(written)}},
                        Clock::UtcNow() - TimeSpan::FromSeconds(secondsAgo));
  };
  follow(server, 0.1);
  EXPECT_EQ(ServerClock::Now().ToUtc(), server);
  // Written at some moment of the last 5 seconds, a date 4 seconds back still agrees with the
  // clock, which therefore stays.
  follow(server - TimeSpan::FromSeconds(4), 5);
  EXPECT_EQ(ServerClock::Now().ToUtc(), server) << "a slow answer tells nothing new";
  follow(server + TimeSpan::FromSeconds(100), 5);
  EXPECT_EQ(ServerClock::Now().ToUtc(), server + TimeSpan::FromSeconds(100)) << "a clock was set";
  follow(server, 5);
  EXPECT_EQ(ServerClock::Now().ToUtc(), server);
  // Nine hours ahead of 15:04:05 UTC is already the next day and year.
  EXPECT_EQ(ServerClock::Now().Clock(), DateTime(2027, 1, 1, 0, 4, 5)) << "in Japan";
  auto day = ServerClock::Today();
  // From 00:04:05 this leads to 23:04:05 on the same day.
  Clock::Advance(TimeSpan::FromHours(23));
  EXPECT_EQ(ServerClock::Today(), day);
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(ServerClock::Today(), day + 1);
  for (Headers useless : {Headers(), Headers{{"date", "tomorrow"}}}) ServerClock::Follow(useless, server);
  EXPECT_EQ(ServerClock::Today(), day + 1);
}
