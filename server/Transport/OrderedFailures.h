#pragma once

#include <map>
#include <mutex>
#include <string>

#include "base/Time.h"
#include "server/Transport/Refusal.h"

namespace server {

// Refusals and delays that were ordered, so that plays and tests can see what a player sees when a call
// fails.
class OrderedFailures {
public:
  // `method` is SERVICE/METHOD, of hubs too, or "*" for any; the next `times` calls of it get this status.
  // With SERVICE/METHOD/reply a service does its work first, as when the answer is lost on its way.
  void Order(const std::string& method, Vorn::RpcStatus status, int32_t times);
  // The next call of that method waits so long before it is answered.
  void Delay(const std::string& method, base::TimeSpan span);
  // Waits, or throws the refusal, that is due for "/SERVICE/METHOD".
  void Meet(const std::string& path);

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
