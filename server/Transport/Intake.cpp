#include "server/Transport/Intake.h"

#include <chrono>
#include <fstream>

#include <malloc.h>
#include <unistd.h>

#include "base/Clock.h"

namespace server {

namespace {

constexpr auto Interval = std::chrono::milliseconds(20);
// Several times what the largest honest request takes on a busy machine.
constexpr auto Patience = base::TimeSpan::FromMilliseconds(100);
constexpr std::size_t MostGrowth = 32 << 20;

// What the process holds in memory.
std::size_t Size() {
  std::ifstream file("/proc/self/statm");
  std::size_t whole = 0, resident = 0;
  file >> whole >> resident;
  return resident * std::size_t(getpagesize());
}

}

void Intake::Begin(const grpc::ServerContextBase& call) {
  std::lock_guard lock(mutex_);
  since_.emplace(&call, base::Clock::Steady());
  if (since_.size() == 1) begun_.notify_one();
}

void Intake::End(const grpc::ServerContextBase& call) {
  std::lock_guard lock(mutex_);
  since_.erase(&call);
}

void Intake::Watch(const std::stop_token& end) {
  for (std::size_t before = Size(); !end.stop_requested();) {
    std::unique_lock lock(mutex_);
    begun_.wait(lock, end, [&] { return !since_.empty(); });
    lock.unlock();
    std::this_thread::sleep_for(Interval);
    if (Size() < before + MostGrowth) continue;
    if (CancelSlow()) {
      std::this_thread::sleep_for(Interval);
      malloc_trim(0);
    } else {
      // It has grown by its own work.
      before = Size();
    }
  }
}

bool Intake::CancelSlow() {
  std::lock_guard lock(mutex_);
  bool hasSlow = false;
  for (auto& [call, since] : since_) {
    if (base::Clock::Steady() - since < Patience) continue;
    call->TryCancel();
    hasSlow = true;
  }
  return hasSlow;
}

}
