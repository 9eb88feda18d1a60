#include "server/Players/Players.h"
#include "server/World.h"

namespace server {

void RegisterPlayers(World& world) { RegisterPlayers(world.Get<Services>(), world.Get<Players>()); }

}
