#include "server/Transport/OrderedFailures.h"

#include <algorithm>
#include <thread>

#include "base/Clock.h"

namespace server {

// A clock that stands still would make any delay endless.
static constexpr double LongestDelay = 30;

void OrderedFailures::Order(const std::string& method, Vorn::RpcStatus status, int32_t times) {
  std::lock_guard lock(mutex_);
  orders_.insert_or_assign("/" + method, Ordered{std::move(status), times});
}

void OrderedFailures::Delay(const std::string& method, base::TimeSpan span) {
  std::lock_guard lock(mutex_);
  orders_.insert_or_assign("/" + method, Ordered{.delay = span});
}

// "/*" for "/SERVICE/METHOD", "/*/reply" for "/SERVICE/METHOD/reply".
static std::string ForAnyMethod(const std::string& path) {
  auto moment = path.find('/', path.find('/', 1) + 1);
  return "/*" + (moment == path.npos ? "" : path.substr(moment));
}

std::optional<Vorn::RpcStatus> OrderedFailures::Take(const std::string& path) {
  Ordered due;
  {
    std::lock_guard lock(mutex_);
    auto found = orders_.find(path);
    if (found == orders_.end()) found = orders_.find(ForAnyMethod(path));
    if (found == orders_.end()) return std::nullopt;
    due = found->second;
    if (--found->second.times <= 0) orders_.erase(found);
  }
  if (due.delay.ticks <= 0) return due.status;
  std::this_thread::sleep_for(
      std::chrono::duration<double>(std::min(base::Clock::RealTime(due.delay).TotalSeconds(), LongestDelay)));
  return std::nullopt;
}

}
