#pragma once

// Closes the connection of a client that resets its calls all the time. gRPC limits the calls that a client
// has under way, but a reset call no longer counts, while the server still has to go through it. As long as
// such a client sends, gRPC goes on reading from it, and the calls of others wait for seconds.

#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_map>

#include <grpcpp/server_context.h>

#include "base/Time.h"

namespace server {

class Resets {
public:
  // The port that the server listens on, known before the first call comes.
  explicit Resets(const int32_t& port) : port_(port) {}

  // To be told of every call in its OnDone. `client` is its peer(), which gRPC only knows at its start.
  void Count(const grpc::ServerContextBase& call, const std::string& client);

private:
  const int32_t& port_;
  std::mutex mutex_;
  // How many resets came from each client address since then.
  std::unordered_map<std::string, int> counts_;
  base::TimeSpan since_;
};

}
