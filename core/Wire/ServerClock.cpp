#include "core/Wire/ServerClock.h"

#include <algorithm>
#include <atomic>
#include <ctime>
#include <limits>

#include "base/Clock.h"

namespace Vorn {

static constexpr const char* Format = "%a, %d %b %Y %H:%M:%S GMT";

// By how many ticks the server is ahead of this device.
static constexpr int64_t Unknown = std::numeric_limits<int64_t>::min();
static std::atomic<int64_t> ahead = Unknown;

base::DateTimeOffset ServerClock::Now() {
  auto known = ahead.load();
  return base::InJapan(base::Clock::UtcNow() + base::TimeSpan{known == Unknown ? 0 : known});
}

std::string ServerClock::HeaderText(base::DateTime utc) {
  std::time_t seconds = utc.UnixSeconds();
  std::tm parts{};
  gmtime_r(&seconds, &parts);
  char text[32];
  return {text, std::strftime(text, sizeof text, Format, &parts)};
}

void ServerClock::Follow(const Headers& answer, base::DateTime askedAt) {
  auto date = std::ranges::find(answer, HeaderName, &Headers::value_type::first);
  std::tm parts{};
  if (date == answer.end() || !strptime(date->second.c_str(), Format, &parts)) return;
  // The header has whole seconds, and was written between the question and now. What was known holds if it
  // fits: an answer that came faster has told it more exactly.
  auto written = base::DateTime::FromUnixSeconds(timegm(&parts));
  int64_t least = (written - base::Clock::UtcNow()).ticks;
  int64_t most = (written - askedAt).ticks + base::TicksPerSecond;
  if (auto known = ahead.load(); known < least || known > most) ahead = least;
}

}
