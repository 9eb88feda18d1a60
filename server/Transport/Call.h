#pragma once

// What both kinds of calls share.

#include <condition_variable>
#include <mutex>

#include <grpcpp/generic/async_generic_service.h>

#include "server/Transport/Intake.h"
#include "server/Transport/Listener.h"
#include "server/Transport/Resets.h"

namespace server {

// Counts the calls under way, so that the listener can wait for the last of them.
class Running {
public:
  void Enter() {
    std::lock_guard lock(mutex_);
    ++count_;
  }
  void Leave() {
    // Under the lock, since whoever waits deletes this object next.
    std::lock_guard lock(mutex_);
    if (--count_ == 0) none_.notify_all();
  }
  void WaitForNone() {
    std::unique_lock lock(mutex_);
    none_.wait(lock, [&] { return count_ == 0; });
  }

private:
  std::mutex mutex_;
  std::condition_variable none_;
  int count_ = 0;
};

struct Shared {
  Answers answers;
  Running running;
  Intake intake;
  Resets resets;
};

inline constexpr const char* TokenHeader = "auth-token-bin";

// Empty when the client sent no such header.
inline std::string FindHeader(const grpc::GenericCallbackServerContext& context, const char* key) {
  auto& headers = context.client_metadata();
  auto found = headers.find(key);
  return found == headers.end() ? std::string() : std::string(found->second.data(), found->second.size());
}

inline grpc::Status ToGrpc(const Vorn::RpcStatus& status) {
  return grpc::Status(grpc::StatusCode(status.Code), status.Detail);
}

}
