#include "core/Wire/WireApi.h"

#include "base/Log.h"

namespace Vorn {

void WireApi::Create(const Destination& destination) {
  connection_ = std::make_shared<Connection>(destination.Host, destination.Port, destination.Credentials);
}

base::Task<> WireApi::ShutdownAsync(std::vector<std::function<base::Task<>()>> disposeHubs) {
  return base::Run([connection = std::move(connection_), disposeHubs = std::move(disposeHubs)] {
    for (auto& dispose : disposeHubs) {
      try {
        dispose().Result();
      } catch (...) {
        base::Log::CurrentException("disposing a hub");
      }
    }
    if (connection) connection->ShutdownAsync().Wait();
  });
}

}
