#include "server/Chat/Chat.h"
#include "server/World.h"

namespace server {

void RegisterChat(World& world) {
  RegisterRelations(world.Get<Services>(), world.Get<Relations>());
  auto& chat = world.Get<Chat>();
  RegisterChat(world.Get<Hubs>(), chat);
  world.Get<Circles>().dissolved.push_back([&](int64_t circleId) { chat.Forget(circleId); });
}

}
