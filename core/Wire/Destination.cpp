#include "core/Wire/Destination.h"

#include "base/Home.h"
#include "core/Tools/Settings.h"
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
  auto roots =
      settings.RootCertificates.empty() ? std::string() : base::ReadFile(settings.RootCertificates.Str());
  return {settings.EntryHost.empty() ? "localhost" : settings.EntryHost.Str(), settings.Port,
          ChannelCredentials::Tls(roots)};
}

}
