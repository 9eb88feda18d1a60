#pragma once

// The game's own server for one machine: the other end of every call and every download. It keeps its state
// in a home folder, listens on free ports of the loopback address and tells its whereabouts in a file there
// (core/Wire/ServerAddress.h). Two servers never share a home.

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "base/Task.h"
#include "server/Content/ContentServer.h"
#include "server/Transport/Listener.h"
#include "server/World.h"

namespace server {

struct HomeIsTaken : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class GameServer {
public:
  // Listens when it returns. Throws HomeIsTaken when another server runs in this home.
  explicit GameServer(const std::filesystem::path& home);
  ~GameServer();

  // Ends when somebody has ordered the server to stop.
  base::Task<> WaitForStop() const { return stop_.GetTask(); }

private:
  void AddOrders();

  // Held as long as the server lives; the system lets go of it however the process ends.
  class HomeLock {
  public:
    explicit HomeLock(const std::filesystem::path& home);
    ~HomeLock();

  private:
    int file_;
  };

  const HomeLock lock_;
  const Identity identity_;
  World world_;
  base::Promise<> stop_;
  std::unique_ptr<ContentServer> content_;
  std::unique_ptr<Listener> listener_;
};

}
