#include "server/LoginBonus/LoginBonuses.h"
#include "server/World.h"

namespace server {

void RegisterLoginBonus(World& world) {
  RegisterLoginBonuses(world.Get<Services>(), world.Get<LoginBonuses>());
}

}
