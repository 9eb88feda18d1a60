#pragma once

// The game's own server for one machine: the other end of every call. It keeps its state in a home folder,
// listens on a free port of the loopback address and tells its whereabouts in a file there
// (core/Wire/ServerAddress.h). Two servers never share a home.

#include <filesystem>
#include <memory>

#include "base/Task.h"
#include "server/Accounts/Accounts.h"
#include "server/State/Database.h"
#include "server/Transport/Listener.h"

namespace server {

class GameServer {
public:
  // Listens when it returns. Throws std::runtime_error when another server runs in this home.
  explicit GameServer(const std::filesystem::path& home);
  ~GameServer();

  int32_t Port() const { return listener_->Port(); }
  // Ends when somebody has ordered the server to stop.
  base::Task<> WaitForStop() const { return stop_.GetTask(); }

private:
  std::string Obey(const std::string& order);

  class HomeLock;
  std::unique_ptr<HomeLock> lock_;
  const Identity identity_;
  Database database_;
  Players players_{database_};
  Accounts accounts_{database_, players_};
  Gate gate_{identity_.key, [this](auto& mark) { return accounts_.FindUserBySession(mark); }};
  Services services_;
  Hubs hubs_;
  Trouble trouble_;
  base::Promise<> stop_;
  std::unique_ptr<Listener> listener_;
};

}
