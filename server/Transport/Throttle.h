#pragma once

// For calls that others hear of, or that take long: each user may make so many at once, and one more with
// every interval that passes.

#include <algorithm>
#include <mutex>
#include <unordered_map>

#include "base/Clock.h"
#include "server/Transport/Refusal.h"

namespace server {

class Throttle {
public:
  Throttle(int32_t atOnce, base::TimeSpan interval) : interval_(interval), credit_{interval.ticks * atOnce} {}

  // Refuses whoever has none left.
  void Take(int64_t userId) {
    auto now = base::Clock::Steady();
    std::lock_guard lock(mutex_);
    auto& restedAt = restedAt_.try_emplace(userId, now).first->second;
    auto next = std::max(restedAt, now) + interval_;
    if (next - now > credit_) RefuseTooMany();
    restedAt = next;
  }

private:
  const base::TimeSpan interval_, credit_;
  std::mutex mutex_;
  // When each user will have all of them again.
  std::unordered_map<int64_t, base::TimeSpan> restedAt_;
};

}
