#include "core/Tools/Debug/Debuggen.h"

#include <gmock/gmock.h>

#include "core/Tools/Debug/DebugStopWatch.h"

using namespace ツール;
using testing::ElementsAre;
using testing::EndsWith;

namespace {

struct Lines : testing::Test {
  Lines() {
    base::Log::SetListener([this](auto, std::string_view line) { lines.emplace_back(line); });
  }
  ~Lines() override { base::Log::SetListener(nullptr); }
  std::vector<std::string> lines;
};

TEST_F(Lines, TellTheirPlace) {
  EXPECT_EQ(CallerInfo("/src/ui/HomeView", 12, "Open").ToLog("abc", true), "<HomeView:12 Open> abc");
  EXPECT_EQ(CallerInfo("/src/ui/HomeView", 12, "Open").ToLog("abc", false), "<HomeView:12 Open>| abc");
  auto place = "<DebuggenTest.cpp:" + std::to_string(__LINE__ + 1) + " TestBody> ";
  Debuggen::Log(5), Debuggen::LogFormat("{0}-{1}", {1, 2}), Debuggen::LogWarning("w");
  Debuggen::Log(nullptr), Debuggen::LogFormat(nullptr, {}), Debuggen::LogError("e");
  EXPECT_THAT(lines, ElementsAre(EndsWith(place + "5"), EndsWith(place + "1-2"), EndsWith(place + "w")));
}

TEST_F(Lines, StopWatchAddsUp) {
  base::Clock::SetSpeed(0);
  DebugStopWatch watch("tag", true), idle;
  base::Clock::Advance(base::TimeSpan::FromMilliseconds(20));
  watch.CheckPoint("half");
  watch.Stop();
  base::Clock::Advance(base::TimeSpan::FromMilliseconds(500));
  watch.Start();
  base::Clock::Advance(base::TimeSpan::FromMilliseconds(10));
  watch.Feed();
  idle.Feed();
  base::Clock::SetSpeed(1);
  EXPECT_THAT(lines,
              ElementsAre(testing::ContainsRegex(": {1,2}\\*\\*\\*\\* \\[tag\\] DebuggenTest.cpp:[0-9]+ "
                                                 "TestBody \\[half\\] 20 msec \\*\\*\\*\\*$"),
                          EndsWith(" 30 msec ====="), EndsWith(" 0 msec =====")));
  DebugStopWatch("named").Feed();
  EXPECT_THAT(lines.back(), testing::HasSubstr("===== [named] "));
  EXPECT_EQ(Vorn::BenchMark::New("label"), nullptr);
}

}
