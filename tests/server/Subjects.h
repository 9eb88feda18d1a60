#pragma once

#include "server/Transport/Services.h"
#include "server/World.h"
#include "tests/server/SmallWorld.h"

// A world without a network: the test registers the subjects that it needs and calls their methods directly.
struct Subjects : SmallWorld {
  TemporaryFolder folder;
  server::World world;

  Subjects() { world.Add<server::Database>(folder.path / "server.db"); }

  // With the gifts of a NewPlayer text.
  void AddPlayer(int64_t userId, const std::string& gifts) {
    world.Get<server::Players>().Create(userId, userId, "p" + std::to_string(userId), VORN::UserGender::None);
    world.Get<server::Possessions>().Begin(userId, server::NewPlayer::Read(gifts));
  }
  template <class Method>
  typename Method::Reply Call(int64_t userId, const Method& method, const auto&... arguments) {
    return Method::ReadReply(world.Get<server::Services>().Answer(method.Path(), {.userId = userId},
                                                                  Method::Request(arguments...)));
  }
  bool IsRefused(int64_t userId, const auto& method, const auto&... arguments) {
    try {
      Call(userId, method, arguments...);
      return false;
    } catch (const server::Refusal&) {
      return true;
    }
  }
};
