#pragma once

// Watches the requests that are still coming in. gRPC holds all of a message before it looks at its size, and
// cancels whoever comes next when the messages of all connections together pass its quota. An honest request
// is there at once. So when the process has grown while some were under way for longer, those are cancelled:
// whoever sends messages that never end fails alone.

#include <condition_variable>
#include <cstddef>
#include <mutex>
#include <thread>
#include <unordered_map>

#include <grpcpp/server_context.h>

#include "base/Time.h"

namespace server {

class Intake {
public:
  // From the first to the last byte of a request.
  void Begin(grpc::ServerContextBase& call);
  // Returns whether it was cancelled here.
  bool End(grpc::ServerContextBase& call);

private:
  void Watch(const std::stop_token& end);
  // Each of them once. Returns whether some are still under way.
  bool CancelSlow();

  struct Request {
    base::TimeSpan since;
    bool isCancelled = false;
  };

  std::mutex mutex_;
  std::condition_variable_any begun_;
  std::unordered_map<grpc::ServerContextBase*, Request> requests_;
  std::jthread watch_{[this](const std::stop_token& end) { Watch(end); }};
};

}
