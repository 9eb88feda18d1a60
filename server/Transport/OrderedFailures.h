#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "base/Time.h"
#include "server/Transport/Refusal.h"

namespace server {

// Refusals, delays and lost connections that were ordered, so that plays and tests can see what a player sees
// when a call fails.
class OrderedFailures {
public:
  // `method` is SERVICE/METHOD, of hubs too, or "*" for any; the next `times` calls of it get this status.
  // With SERVICE/METHOD/reply the server does its work first, as when the answer is lost on its way: of a
  // service's call the player gets the status, after a hub's call all hub connections of the player end. With
  // HUB/METHOD/lost they end before the call is carried out.
  void Order(const std::string& method, Vorn::RpcStatus status, int32_t times);
  // The next call of that method waits so long before it is answered.
  void Delay(const std::string& method, base::TimeSpan span);
  // Waits, or throws the refusal, that is due for "/SERVICE/METHOD".
  void Meet(const std::string& path) {
    if (auto status = Take(path)) throw Refusal(status->Code, status->Detail);
  }
  // Waits too, but returns the refusal.
  std::optional<Vorn::RpcStatus> Take(const std::string& path);

private:
  struct Ordered {
    Vorn::RpcStatus status;
    int32_t times = 1;
    base::TimeSpan delay;
  };
  std::mutex mutex_;
  std::map<std::string, Ordered> orders_;
};

}
