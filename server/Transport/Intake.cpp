#include "server/Transport/Intake.h"

#include <chrono>
#include <fstream>
#include <utility>
#include <vector>

#include <grpc/grpc.h>
#include <malloc.h>
#include <unistd.h>

#include "base/Clock.h"

namespace server {

namespace {

constexpr auto Interval = std::chrono::milliseconds(20);
// Several times what the largest honest request takes on a busy machine.
constexpr auto Patience = base::TimeSpan::FromMilliseconds(100);
constexpr std::size_t MostGrowth = 32 << 20;
// Memory is given back no more often, since nobody gets any meanwhile.
constexpr auto TrimInterval = base::TimeSpan::FromSeconds(1);

// What the process holds in memory.
std::size_t Size() {
  std::ifstream file("/proc/self/statm");
  std::size_t whole = 0, resident = 0;
  file >> whole >> resident;
  return resident * std::size_t(getpagesize());
}

}

void Intake::Begin(grpc::ServerContextBase& call) {
  std::lock_guard lock(mutex_);
  requests_.emplace(&call, Request{base::Clock::Steady()});
  if (requests_.size() == 1) begun_.notify_one();
}

bool Intake::End(grpc::ServerContextBase& call) {
  std::lock_guard lock(mutex_);
  return requests_.extract(&call).mapped().isCancelled;
}

void Intake::Watch(const std::stop_token& end) {
  base::TimeSpan trimmedAt;
  for (std::size_t before = Size(); !end.stop_requested();) {
    std::unique_lock lock(mutex_);
    begun_.wait(lock, end, [&] { return !requests_.empty(); });
    lock.unlock();
    std::this_thread::sleep_for(Interval);
    if (Size() < before + MostGrowth) continue;
    bool hasSlow = CancelSlow();
    if (base::Clock::Steady() - trimmedAt < TrimInterval) continue;
    std::this_thread::sleep_for(Interval);
    malloc_trim(0);
    trimmedAt = base::Clock::Steady();
    // It has grown by its own work.
    if (!hasSlow) before = Size();
  }
}

bool Intake::CancelSlow() {
  bool hasSlow = false;
  std::vector<grpc_call*> slow;
  {
    std::lock_guard lock(mutex_);
    for (auto& [context, request] : requests_) {
      if (base::Clock::Steady() - request.since < Patience) continue;
      hasSlow = true;
      if (std::exchange(request.isCancelled, true)) continue;
      // The context may go as soon as the lock is free.
      grpc_call_ref(context->c_call());
      slow.push_back(context->c_call());
    }
  }
  // Without the lock, since cancelling takes a while and every other request needs it.
  for (auto* call : slow) {
    grpc_call_cancel(call, nullptr);
    grpc_call_unref(call);
  }
  return hasSlow;
}

}
