#include "server/Chat/Chat.h"
#include "server/World.h"

namespace server {

void RegisterChat(World& world) {
  RegisterRelations(world.Get<Services>(), world.Get<Relations>());
  RegisterChat(world.Get<Hubs>(), world.Get<Chat>());
}

}
