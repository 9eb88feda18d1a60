#pragma once

// Remembers the connection that there is, and tells later whether it is still the one. Calls go on after
// their session has ended; what they bring then is of no use to the next one.

#include <memory>

#include "core/Wire/WireApi.h"

namespace Vorn {

class SessionWatch {
public:
  bool HasEnded() const {
    return wasThere_ && (connection_.expired() || connection_.lock() != WireApi::Current());
  }

private:
  std::weak_ptr<Connection> connection_ = WireApi::Current();
  bool wasThere_ = WireApi::Current() != nullptr;
};

}
