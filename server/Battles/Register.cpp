#include "server/Badges/Badges.h"
#include "server/Battles/BattleRooms.h"
#include "server/World.h"

namespace server {

void RegisterBattles(World& world) {
  auto& services = world.Get<Services>();
  auto& hubs = world.Get<Hubs>();
  auto& raids = world.Get<Raids>();
  auto& circles = world.Get<Circles>();
  RegisterBattles(hubs, world.Get<BattleRooms>());
  RegisterRaids(hubs, world.Get<RaidWatch>(), raids, circles);
  RegisterCheckin(services, world.Get<Seasons>(), world.Get<Possessions>());
  world.Get<Badges>().Add([&](int64_t userId, VORN::BadgeInfo& badges) {
    for (auto circleId : circles.JoinedBy(userId))
      badges.NewContributionRewardCount += raids.CountEarnedRewards(circleId, userId);
  });
  services.On(VORN::IBadgeService::GetNewContributionRewardCountAsync,
              [&](const Caller& caller, int64_t circleId) {
                circles.GetAsMember(circleId, caller.userId);
                return raids.CountEarnedRewards(circleId, caller.userId);
              });
}

}
