#include "server/Battles/BattleRooms.h"
#include "server/World.h"

namespace server {

void RegisterBattles(World& world) {
  auto& hubs = world.Get<Hubs>();
  auto& raids = world.Get<Raids>();
  auto& circles = world.Get<Circles>();
  RegisterBattles(hubs, world.Get<BattleRooms>());
  RegisterRaids(hubs, world.Get<RaidWatch>(), raids, circles);
  world.Get<Circles>().dissolved.push_back([&](int64_t circleId) { raids.Forget(circleId); });
  RegisterSeasons(world);
}

}
