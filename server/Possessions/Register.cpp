#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

void RegisterPossessions(World& world) {
  auto& services = world.Get<Services>();
  auto& players = world.Get<Players>();
  auto& possessions = world.Get<Possessions>();
  RegisterCards(world);
  RegisterBelongings(services, possessions, players);
  auto newPlayer = NewPlayer::Read(world.Rules("NewPlayer.txt"));
  // First, so that other subjects find the new player's cards.
  players.created.insert(players.created.begin(),
                         [&possessions, newPlayer](int64_t userId) { possessions.Begin(userId, newPlayer); });
}

}
