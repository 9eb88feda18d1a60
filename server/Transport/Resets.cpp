#include "server/Transport/Resets.h"

#include <cstdlib>
#include <filesystem>
#include <system_error>

#include <netinet/in.h>
#include <sys/socket.h>

#include "base/Clock.h"

namespace server {

namespace {

// A game that closes resets what is under way, which is 100 calls at most. Otherwise it resets a call when it
// leaves a hub, or when no answer has come for a minute.
constexpr int MostResets = 100;
constexpr auto Period = base::TimeSpan::FromSeconds(10);

// Of one end of a TCP connection, else 0.
int32_t PortOf(int file, decltype(getpeername) ask) {
  // gRPC listens with sockets of IPv6, also on an address of IPv4.
  sockaddr_in6 address{};
  socklen_t size = sizeof address;
  if (ask(file, reinterpret_cast<sockaddr*>(&address), &size) != 0) return 0;
  if (address.sin6_family != AF_INET6 && address.sin6_family != AF_INET) return 0;
  // It stands at the same place in both kinds of addresses.
  return ntohs(address.sin6_port);
}

// gRPC has no way to close a single connection, so this finds its socket among the files of the process. It
// takes no copies of them: closing a copy of the database's file would drop the locks on it.
void Close(int32_t serverPort, int32_t clientPort) {
  std::error_code error;
  for (std::filesystem::directory_iterator entry("/proc/self/fd", error), end; !error && entry != end;
       entry.increment(error)) {
    int file = std::atoi(entry->path().filename().c_str());
    if (PortOf(file, getpeername) != clientPort || PortOf(file, getsockname) != serverPort) continue;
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
  // "ipv4:127.0.0.1:50000"
  Close(port_, std::atoi(client.c_str() + client.rfind(':') + 1));
}

}
