#pragma once

// The game's one connection. It is made anew at every start of the title, first to the entry server and then
// to the server that this one names, and shut down in between and on every return to the title. Nobody
// connects here: the channel does with its first call.

#include <functional>
#include <memory>
#include <vector>

#include "core/Wire/Connection.h"
#include "core/Wire/Destination.h"
#include "core/Wire/ServiceClient.h"

namespace Vorn {

class WireApi {
public:
  static void Create(const Destination& destination);
  // Null before Create and from ShutdownAsync on.
  static const std::shared_ptr<Connection>& Current() { return connection_; }
  // Whether there is a session.
  static bool IsAuthed() { return connection_ && connection_->IsAuthed(); }

  // Calls over the current connection; without one the call has failed already.
  template <class Contract, class Signature, class... Arguments>
  static auto Call(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return ServiceClient<Contract>(connection_).Call(method, arguments...);
  }

  // Ends the session at once. A worker then disposes the hubs, one after another, and closes the channel,
  // whatever becomes of each step; the task ends with the last.
  static base::Task<> ShutdownAsync(std::vector<std::function<base::Task<>()>> disposeHubs);

private:
  static inline std::shared_ptr<Connection> connection_;
};

}
