#pragma once

#include <map>
#include <mutex>
#include <string>

#include "server/Transport/Refusal.h"

namespace server {

// Refusals that were ordered, so that play and tests can see what a player sees when a call fails.
class OrderedFailures {
public:
  // `method` is SERVICE/METHOD, of hubs too; the next `times` calls of it get this status. With
  // SERVICE/METHOD/reply a service does its work first, as when the answer is lost on its way.
  void Order(const std::string& method, Vorn::RpcStatus status, int32_t times) {
    std::lock_guard lock(mutex_);
    orders_.insert_or_assign("/" + method, Ordered{std::move(status), times});
  }
  // Throws the refusal that is due for "/SERVICE/METHOD", if one is.
  void Meet(const std::string& path) {
    std::lock_guard lock(mutex_);
    auto found = orders_.find(path);
    if (found == orders_.end()) return;
    auto status = found->second.status;
    if (--found->second.times <= 0) orders_.erase(found);
    throw Refusal(status.Code, status.Detail);
  }

private:
  struct Ordered {
    Vorn::RpcStatus status;
    int32_t times;
  };
  std::mutex mutex_;
  std::map<std::string, Ordered> orders_;
};

}
