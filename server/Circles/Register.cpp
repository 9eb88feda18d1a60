#include "server/Circles/Circles.h"
#include "server/World.h"

namespace server {

void RegisterCircles(World& world) {
  auto& circles = world.Get<Circles>();
  auto& players = world.Get<Players>();
  RegisterCircles(world.Get<Services>(), circles, players);
  players.created.push_back([&](int64_t userId) { circles.Welcome(userId); });
}

}
