/*
 * Works out which servers a developer's settings lead to, and whether the connection to the API is
 * encrypted.
 */
#include "client/Api/Start/DeveloperSettings.h"

#include <arpa/inet.h>
#include <fmt/format.h>

#include "core/Tools/Util.h"
#include "core/Wire/ServerAddress.h"

namespace Vorn {

static bool IsThisMachine(const std::string& host) {
  in_addr address;
  if (inet_pton(AF_INET, host.c_str(), &address) == 1) {
    return ntohl(address.s_addr) >> IN_CLASSA_NSHIFT == IN_LOOPBACKNET;
  }
  return host == "localhost" || host == "[::1]";
}

Destination DeveloperSettings::ApiServer() const {
  if (ApiHost.empty()) return Destination::Entry();
  if (IsThisMachine(ApiHost.Str())) return {ApiHost.Str(), ApiPort, ChannelCredentials::Plain()};
  return {ApiHost.Str(), ApiPort, ChannelCredentials::Tls(Util::RootCertificate())};
}

std::string DeveloperSettings::ResourceServer() const {
  // A configured address wins. With neither that nor a local server, the result is empty.
  auto local = ContentAddress.empty() ? ServerAddress::Read() : std::nullopt;
  return local ? fmt::format("http://{}:{}", local->Host, local->ContentPort) : ContentAddress.Str();
}

}
