#pragma once

#include "core/Shared/Services/BadgeService.h"
#include "core/Wire/HubFrame.h"
#include "server/Accounts/Accounts.h"
#include "server/Battles/BattleRooms.h"

// The game server on the files of a folder, without its sockets, so that it can be ended and started anew.
class WholeServer {
public:
  explicit WholeServer(const std::filesystem::path& home) : world(home / "rules") {
    world.Add<server::Database>(home / "server.db");
    RegisterSubjects(world);
  }

  template <class Subject> Subject& Get() { return world.Get<Subject>(); }

  // The answer of a service.
  template <class Method>
  typename Method::Reply Call(int64_t userId, const Method& method, const auto&... arguments) {
    return Method::ReadReply(
        Get<server::Services>().Answer(method.Path(), {.userId = userId}, Method::Request(arguments...)));
  }
  // The answer of a hub, to which the player is then connected.
  template <class Method>
  typename Method::Reply Ask(int64_t userId, const Method& method, const auto&... arguments) {
    auto hub = std::string(Method::Contract::Name);
    auto& peer = peers_[{userId, hub}];
    if (!peer) peer = std::make_shared<Peer>(server::Caller{.userId = userId});
    auto frame = Vorn::HubFrame::Call(1, method.id, Method::Request(arguments...));
    auto answer = Get<server::Hubs>().Find(hub)->Answer(*peer, frame, failures_);
    VORN::Unpacker unpacker(answer);
    bool isRefusal = unpacker.ReadArray() == 4;
    unpacker.Skip();
    auto code = unpacker.Read<int32_t>();
    if (isRefusal) throw server::Refusal(code, unpacker.Read<VORN::Text>());
    return Method::ReadReply(unpacker.Rest());
  }
  // All connections of that player end.
  void Cut(int64_t userId) {
    for (auto& [line, peer] : peers_) {
      if (line.first != userId || !peer) continue;
      auto& left = Get<server::Hubs>().Find(line.second)->left;
      if (left) left(*peer);
      peer = nullptr;
    }
  }

private:
  struct Peer : server::HubPeer {
    using HubPeer::HubPeer;
    void Send(std::string) override {}
    void Disconnect() override {}
  };

  server::World world;
  server::OrderedFailures failures_;
  // By the user's id and the hub's name.
  std::map<std::pair<int64_t, std::string>, std::shared_ptr<Peer>> peers_;
};
