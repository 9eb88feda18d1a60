#include "server/Transport/Intake.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <utility>
#include <vector>

#include <grpc/grpc.h>
#include <linux/tcp.h>
#include <malloc.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include "base/Clock.h"

namespace server {

namespace {

constexpr auto Interval = std::chrono::milliseconds(20);
constexpr auto Patience = base::TimeSpan::FromMilliseconds(100);
// Far more than all honest requests together that can be under way.
constexpr uint64_t MostReceived = 8 << 20;
// Memory is given back no more often, since nobody gets any meanwhile.
constexpr auto TrimInterval = base::TimeSpan::FromSeconds(1);

// How many bytes have come in over the connections that are open.
uint64_t Received() {
  uint64_t all = 0;
  std::error_code error;
  for (std::filesystem::directory_iterator entry("/proc/self/fd", error), end; !error && entry != end;
       entry.increment(error)) {
    tcp_info info{};
    socklen_t size = sizeof info;
    int file = std::atoi(entry->path().filename().c_str());
    if (getsockopt(file, IPPROTO_TCP, TCP_INFO, &info, &size) == 0) all += info.tcpi_bytes_received;
  }
  return all;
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
  // What has come in since a request is slow.
  uint64_t arrived = 0, before = 0;
  while (!end.stop_requested()) {
    std::unique_lock lock(mutex_);
    bool wasIdle = requests_.empty();
    begun_.wait(lock, end, [&] { return !requests_.empty(); });
    lock.unlock();
    if (wasIdle) arrived = 0, before = Received();
    std::this_thread::sleep_for(Interval);
    auto received = Received();
    // Less than before when connections have closed.
    arrived = HasSlow() ? arrived + received - std::min(received, before) : 0;
    before = received;
    if (arrived < MostReceived) continue;
    CancelSlow();
    if (base::Clock::Steady() - trimmedAt < TrimInterval) continue;
    std::this_thread::sleep_for(Interval);
    malloc_trim(0);
    trimmedAt = base::Clock::Steady();
  }
}

bool Intake::Request::IsSlow() const { return base::Clock::Steady() - since >= Patience; }

bool Intake::HasSlow() {
  std::lock_guard lock(mutex_);
  return std::ranges::any_of(requests_, [](auto& entry) { return entry.second.IsSlow(); });
}

void Intake::CancelSlow() {
  std::vector<grpc_call*> slow;
  {
    std::lock_guard lock(mutex_);
    for (auto& [context, request] : requests_) {
      if (!request.IsSlow() || std::exchange(request.isCancelled, true)) continue;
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
}

}
