#pragma once

// The game's own server for one machine: the other end of every call and every download. It keeps its state
// in a home folder, listens on free ports of the loopback address and tells its whereabouts in a file there
// (core/Wire/ServerAddress.h). Two servers never share a home.

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "base/Task.h"
#include "server/Accounts/Accounts.h"
#include "server/Battles/BattleRooms.h"
#include "server/Chat/Chat.h"
#include "server/Content/ContentServer.h"
#include "server/LoginBonus/LoginBonuses.h"
#include "server/News/Banners.h"
#include "server/Possessions/Possessions.h"
#include "server/State/Database.h"
#include "server/Transport/Listener.h"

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
  // Without content, accounts can still be made and opened; that is all that some tools need.
  void OpenWorld(const std::filesystem::path& content, const std::filesystem::path& rules);
  std::string Obey(const std::string& order);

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
  Database database_;
  Players players_{database_};
  Possessions possessions_{database_, players_};
  Circles circles_{database_, players_};
  LoginBonuses loginBonuses_{database_, possessions_};
  Banners banners_{database_};
  Relations relations_{database_, players_};
  Chat chat_{database_, players_, circles_, relations_, possessions_};
  Seasons seasons_{database_};
  Raids raids_{database_, players_, seasons_};
  RaidWatch raidWatch_{raids_, circles_};
  BattleRooms battleRooms_{database_, players_, circles_, possessions_, raids_, raidWatch_, chat_};
  Accounts accounts_{database_, players_};
  Gate gate_{identity_.key, [this](auto& mark) { return accounts_.FindUserBySession(mark); }};
  Services services_;
  Hubs hubs_;
  Trouble trouble_;
  base::Promise<> stop_;
  std::unique_ptr<ContentServer> content_;
  std::unique_ptr<Listener> listener_;
};

}
