#include "server/Transport/Resets.h"

#include <cstdlib>
#include <filesystem>
#include <optional>
#include <system_error>

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include "base/Clock.h"

namespace server {

namespace {

// A game that closes resets what is under way, which is 100 calls at most. Otherwise it resets a call when it
// leaves a hub, or has waited for its answer in vain.
constexpr int MostResets = 100;
constexpr auto Period = base::TimeSpan::FromSeconds(10);

// Of one end of a connection, as gRPC writes it: "ipv4:127.0.0.1:50000".
std::optional<std::string> AddressOf(int file, decltype(getpeername) ask) {
  sockaddr_in6 address{};
  socklen_t size = sizeof address;
  if (ask(file, reinterpret_cast<sockaddr*>(&address), &size) != 0) return std::nullopt;
  // gRPC listens with sockets of IPv6 where the machine has them, also on an address of IPv4.
  const void* host = nullptr;
  if (address.sin6_family == AF_INET6) host = address.sin6_addr.s6_addr + 12;
  if (address.sin6_family == AF_INET) host = &reinterpret_cast<sockaddr_in&>(address).sin_addr;
  if (!host) return std::nullopt;
  char text[INET_ADDRSTRLEN];
  // The port stands at the same place in both kinds.
  return fmt::format("ipv4:{}:{}", inet_ntop(AF_INET, host, text, sizeof text), ntohs(address.sin6_port));
}

// gRPC has no way to close a single connection, so this finds its socket among the files of the process. That
// number can't become another file's meanwhile, since a call in its OnDone still holds the connection. No
// file is copied: closing a copy of the database's would drop the locks on it.
void Close(const std::string& server, const std::string& client) {
  std::error_code error;
  for (std::filesystem::directory_iterator entry("/proc/self/fd", error), end; !error && entry != end;
       entry.increment(error)) {
    int file = std::atoi(entry->path().filename().c_str());
    if (AddressOf(file, getpeername) != client || AddressOf(file, getsockname) != server) continue;
    // Unlike shutdown(), this also drops what has been received and not been read yet.
    sockaddr nowhere{.sa_family = AF_UNSPEC, .sa_data = {}};
    connect(file, &nowhere, sizeof nowhere);
    return;
  }
}

}

void Resets::Count(const grpc::ServerContextBase& call, const std::string& client) {
  if (!call.IsCancelled()) return;
  {
    std::lock_guard lock(mutex_);
    auto now = base::Clock::Steady();
    if (now - since_ > Period) {
      counts_.clear();
      since_ = now;
    }
    // Those behind the one too many were queued before the connection was closed.
    if (++counts_[client] != MostResets + 1) return;
  }
  Close(fmt::format("ipv4:127.0.0.1:{}", port_), client);
}

}
