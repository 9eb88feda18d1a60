#include "server/GameServer.h"

#include <iomanip>
#include <sstream>
#include <stdexcept>

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/Wire/ServerAddress.h"

namespace server {

// Held as long as the server lives; the system lets go of it however the process ends.
class GameServer::HomeLock {
public:
  explicit HomeLock(const std::filesystem::path& home)
      : file_(open((home / "server.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
    if (file_ < 0 || flock(file_, LOCK_EX | LOCK_NB) != 0) {
      if (file_ >= 0) close(file_);
      throw std::runtime_error("Another server runs in " + home.string());
    }
  }
  ~HomeLock() { close(file_); }

private:
  int file_;
};

static std::string MakeControlKey() {
  uint8_t bytes[16];
  base::SecureRandom(bytes);
  return fmt::format("{:02x}", fmt::join(bytes, ""));
}

GameServer::GameServer(const std::filesystem::path& home)
    : lock_(std::make_unique<HomeLock>(home)), identity_(Identity::LoadOrMake(home)),
      database_(home / "server.db") {
  RegisterAccounts(services_, accounts_, gate_, {});
  RegisterPlayers(services_, players_);

  auto file = home / "server.address";
  // Players who are still there find a restarted server where it was.
  auto last = Vorn::ServerAddress::Read(file);
  Vorn::ServerAddress address{"127.0.0.1", 0, getpid(), MakeControlKey(), identity_.certificate};
  listener_ = std::make_unique<Listener>(identity_, last ? last->Port : 0,
                                         Answers{gate_, services_, hubs_, trouble_, address.ControlKey,
                                                 [this](auto& order) { return Obey(order); }});
  address.Port = listener_->Port();
  address.Write(file);
  base::Log::Info(fmt::format("The game server listens on {}:{}", address.Host, address.Port));
}

GameServer::~GameServer() = default;

std::string GameServer::Obey(const std::string& order) {
  std::istringstream words(order);
  std::string verb;
  words >> verb;
  if (verb == "stop") {
    stop_.Set();
    return "stopping";
  }
  if (verb == "speed") {
    double factor = -1;
    if (words >> factor && factor >= 0) {
      base::Clock::SetSpeed(factor);
      return "time passes";
    }
  }
  if (verb == "fail") {
    std::string method;
    Vorn::RpcStatus status;
    int32_t times = 1;
    if (words >> method >> status.Code >> std::quoted(status.Detail)) {
      words >> times;
      trouble_.Order(method, std::move(status), words ? times : 1);
      return "will fail";
    }
  }
  throw Refusal(InvalidArgument, "There is no such order: " + order);
}

}
