#pragma once

// Watches the requests that are still coming in. gRPC holds all of a message before it looks at its size, and
// cancels whoever comes next when the messages of all connections together pass its quota. An honest request
// is small and there at once. On a busy machine it may take a while, too, but then little comes in meanwhile.
// So requests that are under way for long are cancelled only while megabytes arrive: whoever sends messages
// that never end fails alone.

#include <condition_variable>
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
  struct Request {
    base::TimeSpan since;
    bool isCancelled = false;

    bool IsSlow() const;
  };

  void Watch(const std::stop_token& end);
  bool HasSlow();
  // Each of them once.
  void CancelSlow();

  std::mutex mutex_;
  std::condition_variable_any begun_;
  std::unordered_map<grpc::ServerContextBase*, Request> requests_;
  std::jthread watch_{[this](const std::stop_token& end) { Watch(end); }};
};

}
