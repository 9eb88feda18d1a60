#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "core/Wire/Connection.h"
#include "server/Accounts/Accounts.h"
#include "server/Accounts/MemoryAccountStore.h"
#include "server/Transport/Listener.h"

// A server in this process, to be called over a real socket, with methods made for the tests.
struct LocalServer {
  server::MemoryAccountStore accounts;
  server::Services services;
  server::Hubs hubs;
  server::Trouble trouble;
  server::Identity identity = SharedIdentity();
  server::Gate gate{"secret", [this](const std::string& mark) { return accounts.FindUserBySession(mark); }};
  std::unique_ptr<server::Listener> listener;

  LocalServer() { server::RegisterAccounts(services, accounts, gate, {}); }
  void Listen(int32_t port = 0) {
    listener =
        std::make_unique<server::Listener>(identity, port,
                                           server::Answers{gate, services, hubs, trouble, "key",
                                                           [](const std::string& order) { return order; }});
  }
  std::shared_ptr<Vorn::Connection> Connect() {
    return std::make_shared<Vorn::Connection>("127.0.0.1", listener->Port(),
                                              Vorn::ChannelCredentials::Tls(identity.certificate));
  }
  // A player of that name, logged in.
  std::shared_ptr<Vorn::Connection> Login(const std::string& name) {
    using namespace VORN;
    std::string uuid(36, 'u');
    auto connection = Connect();
    auto code = connection->Call(IRegistrationService::CreateAccountAsync, uuid, name, UserGender::Man)
                    .Result()
                    .Response;
    auto session =
        connection->Call(IAuthenticationService::CreateAccessTokenAsync, uuid, code).Result().Response;
    connection->SetSession(*session);
    return connection;
  }

private:
  static server::Identity SharedIdentity();
};
