/*
 * Lets clients list missions and receive their rewards, and puts the number of rewards that are
 * waiting into the badges.
 */
#include "server/Badges/Badges.h"
#include "server/Missions/Missions.h"
#include "server/Transport/Services.h"

namespace server {

using namespace VORN;

void RegisterMissions(World& world) {
  auto& services = world.Get<Services>();
  auto& missions = world.Get<Missions>();
  services.On(IMissionService::GetMissionInfoListsAsync,
              [&](const Caller& caller) -> Ref<MissionListInfo> { return missions.List(caller.userId); });
  services.On(IMissionService::ReceiveItemAsync,
              [&](const Caller& caller, int64_t id) { return missions.Receive(caller.userId, id); });
  services.On(IMissionService::ReceiveAllItemsAsync,
              [&](const Caller& caller) { return missions.ReceiveAll(caller.userId); });
  // Through this listener a deed that another subject reports, such as the daily login from
  // LoginBonuses, reaches the mission counts without that subject having to know Missions.
  world.Get<Deeds>().Listen(
      [&](int64_t userId, Deed deed, int64_t count) { missions.Count(userId, deed, count); });
  world.Get<Badges>().Add([&](int64_t userId, BadgeInfo& badges) {
    badges.ClearedMissionCount = missions.CountReceivable(userId);
  });
}

}
