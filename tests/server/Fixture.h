#pragma once

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>

#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/Wire/Connection.h"
#include "server/Accounts/Accounts.h"
#include "server/Circles/Circles.h"
#include "server/Transport/Listener.h"

struct TemporaryFolder {
  std::filesystem::path path;

  TemporaryFolder() {
    std::string name = std::filesystem::temp_directory_path() / "vorn-server-XXXXXX";
    path = mkdtemp(name.data());
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
};

// Makes an account of that name and opens it.
inline void LoginAs(Vorn::Connection& connection, const std::string& name) {
  using namespace VORN;
  std::string uuid(36, 'u');
  auto code = connection.Call(IRegistrationService::CreateAccountAsync, uuid, name, UserGender::Man)
                  .Result()
                  .Response;
  auto session =
      connection.Call(IAuthenticationService::CreateAccessTokenAsync, uuid, code).Result().Response;
  connection.SetSession(*session);
}

// A server in this process, to be called over a real socket, with methods made for the tests.
struct LocalServer {
  TemporaryFolder folder;
  server::World world;
  server::Database& database = world.Add<server::Database>(folder.path / "server.db");
  server::Players& players = world.Get<server::Players>();
  server::Circles& circles = world.Get<server::Circles>();
  server::Accounts& accounts = world.Get<server::Accounts>();
  server::Services& services = world.Get<server::Services>();
  server::Hubs& hubs = world.Get<server::Hubs>();
  server::OrderedFailures failures;
  server::Identity identity = server::Identity::LoadOrMake(folder.path);
  server::Gate gate{"secret", [this](auto& mark) { return accounts.FindUserBySession(mark); }};
  std::unique_ptr<server::Listener> listener;

  LocalServer() {
    accounts.sessionEnded = [this](int64_t userId) { hubs.CheckSessions(userId); };
    server::RegisterAccounts(services, accounts, gate, {});
    server::RegisterPlayers(services, players);
    server::RegisterCircles(services, circles, players);
    // Its players own nothing, unless a test says more.
    using namespace VORN;
    services.On(ICardService::GetCardList, [](auto&) { return List<Ref<UserCardInfo>>::Empty(); });
    services.On(ICardService::GetTacticsCardList,
                [](auto&) { return List<Ref<UserTacticsCardInfo>>::Empty(); });
    services.On(ICardService::GetDeckList, [](auto&) { return List<Ref<UserDeckInfo>>::Empty(); });
    services.On(IItemBoxService::ListUserItemAsync, [](auto&) { return Ref<ItemBoxInfo>(ItemBoxInfo{}); });
  }
  void Listen(int32_t port = 0) {
    listener = std::make_unique<server::Listener>(
        identity, port, server::Answers{gate, services, hubs, failures, "key", [](const std::string& order) {
                                          return server::Obeyed{order, {}};
                                        }});
  }
  std::shared_ptr<Vorn::Connection> Connect() {
    return std::make_shared<Vorn::Connection>("127.0.0.1", listener->Port(),
                                              Vorn::ChannelCredentials::Tls(identity.certificate));
  }
  // A new player of that name, logged in.
  std::shared_ptr<Vorn::Connection> Login(const std::string& name) {
    auto connection = Connect();
    LoginAs(*connection, name);
    return connection;
  }
};
