#pragma once

// Which code answers which method. Every module registers its handlers here, by the rows of the service
// contracts:
//
//   services.On(IUserService::SendLikeAsync, [&](const Caller& caller, int64_t userId) { … });
//
// A handler runs on a worker thread, beside others. It answers by returning and refuses by throwing Refusal.
// Methods without a handler answer ErrorCodeUnKnown.

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/Shared/Service.h"
#include "server/Transport/Refusal.h"

namespace server {

// Who calls. The user id is proved by the session; before the login it is 0.
struct Caller {
  int64_t userId = 0;
  std::string applicationVersion;
  // Of the session that let the call in, which may have ended since.
  VORN::Bytes sessionMark;
};

class Services {
public:
  template <class Contract, class Signature, class Handler>
  void On(const VORN::Method<Contract, Signature>& method, Handler handler) {
    handlers_[method.Path()] = [handler = std::move(handler)](const Caller& caller,
                                                              std::string_view request) {
      return VORN::Method<Contract, Signature>::Answer(request, handler, caller);
    };
  }
  // The packed answer. Throws what the handler throws, and PackError for a request that makes no sense.
  std::string Answer(const std::string& path, const Caller& caller, std::string_view request) const {
    auto found = handlers_.find(path);
    if (found == handlers_.end()) RefuseUnknownMethod();
    return found->second(caller, request);
  }

private:
  std::unordered_map<std::string, std::function<std::string(const Caller&, std::string_view)>> handlers_;
};

}
