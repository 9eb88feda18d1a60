#include "server/Transport/OrderedFailures.h"

#include <algorithm>
#include <thread>

#include "base/Clock.h"
#include "base/Random.h"

namespace server {

// A clock that stands still would make any delay endless.
static constexpr double LongestDelay = 30;

void OrderedFailures::Order(const std::string& method, Vorn::RpcStatus status, int32_t times) {
  std::lock_guard lock(mutex_);
  refusals_.insert_or_assign("/" + method, Ordered{std::move(status), times});
}

void OrderedFailures::Delay(const std::string& method, Wait wait, int32_t times) {
  std::lock_guard lock(mutex_);
  delays_.insert_or_assign("/" + method, Ordered{wait, times});
}

void OrderedFailures::EndDelays() {
  std::lock_guard lock(mutex_);
  delays_.clear();
}

template <class What>
std::optional<What> OrderedFailures::TakeFrom(Orders<What>& orders, const std::string& path) {
  std::lock_guard lock(mutex_);
  if (orders.empty()) return std::nullopt;
  // "/SERVICE/METHOD" may go on with "/reply" or "/lost".
  auto method = std::min(path.find('/', 1), path.size());
  auto moment = path.substr(std::min(path.find('/', method + 1), path.size()));
  for (auto& key : {path, path.substr(0, method) + "/*" + moment, "/*" + moment}) {
    auto found = orders.find(key);
    if (found == orders.end()) continue;
    auto& [what, times] = found->second;
    if (times == Always || --times > 0) return what;
    return std::move(orders.extract(found).mapped().what);
  }
  return std::nullopt;
}

std::optional<Vorn::RpcStatus> OrderedFailures::Take(const std::string& path) {
  return TakeFrom(refusals_, path);
}

base::TimeSpan OrderedFailures::TakeDelay(const std::string& path) {
  auto wait = TakeFrom(delays_, path);
  if (!wait) return {};
  double least = wait->least.TotalSeconds(), most = wait->most.TotalSeconds();
  return base::TimeSpan::FromSeconds(least + (most - least) * base::Random::Fraction());
}

void OrderedFailures::Sleep(base::TimeSpan span) {
  if (span.ticks <= 0) return;
  std::this_thread::sleep_for(
      std::chrono::duration<double>(std::min(base::Clock::RealTime(span).TotalSeconds(), LongestDelay)));
}

}
