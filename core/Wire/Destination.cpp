/*
 * Picks the server to connect to first. A host in the settings wins; without one, the local
 * server's address is read anew with each call.
 */
#include "core/Wire/Destination.h"

#include "core/Tools/Settings.h"
#include "core/Tools/Util.h"
#include "core/Wire/ServerAddress.h"
#include "core/Wire/WireSettings.h"

namespace Vorn {

Destination Destination::Entry() {
  auto& settings = Settings::Of<WireSettings>();
  if (settings.EntryHost.empty()) {
    if (auto local = ServerAddress::Read()) {
      return {local->Host, local->Port, ChannelCredentials::Tls(local->Certificate)};
    }
  }
  // Without both, this gives localhost at the settings' port.
  return {settings.EntryHost.empty() ? "localhost" : settings.EntryHost.Str(), settings.Port,
          ChannelCredentials::Tls(Util::RootCertificate())};
}

}
