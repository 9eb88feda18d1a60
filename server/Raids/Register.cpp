// What surrounds the battles of a raid: its rewards and the stamina that it costs. Orders for plays:
//
//   stamina PLAYER N       in each of the player's circles
//   contribute PLAYER N    to the raid of the player's first circle
//   win PLAYER TIMES       that circle's easiest battle, as if the player had fought it alone

#include "core/Master/MasterDataCollection.h"
#include "server/Badges/Badges.h"
#include "server/LoginBonus/Checkins.h"
#include "server/Orders/Orders.h"
#include "server/Raids/RaidRewards.h"
#include "server/Raids/RaidWatch.h"
#include "server/Raids/StaminaRecovery.h"

namespace server {

using namespace VORN;

namespace {

void AddRewardCalls(World& world) {
  using Service = ICircleRaidService;
  auto& services = world.Get<Services>();
  auto& rewards = world.Get<RaidRewards>();
  services.On(Service::ListContributionsAsync,
              [&](const Caller&, int64_t circleId) { return rewards.Contributions(circleId); });
  services.On(Service::ListSeasonRewardsAsync, [&](const Caller& caller, int64_t circleId) {
    return rewards.SeasonTiers(caller.userId, circleId);
  });
  services.On(Service::ListContributionRewardsAsync,
              [&](const Caller& caller, int64_t circleId) { return rewards.List(caller.userId, circleId); });
  services.On(Service::ReceiveContributionRewardAsync,
              [&](const Caller& caller, int64_t circleId, int64_t rewardId) {
                return rewards.Receive(caller.userId, circleId, rewardId);
              });
  services.On(Service::ReceiveAllContributionRewardAsync, [&](const Caller& caller, int64_t circleId) {
    return rewards.Receive(caller.userId, circleId, std::nullopt);
  });
  services.On(IBadgeService::GetNewContributionRewardCountAsync, [&](const Caller& caller, int64_t circleId) {
    return rewards.CountReceivable(caller.userId, circleId);
  });
  world.Get<Checkins>().Listen([&](int64_t userId, auto&) { rewards.SendRemaining(userId); });
  world.Get<Badges>().Add([&, &circles = world.Get<Circles>()](int64_t userId, BadgeInfo& badges) {
    for (auto& circle : circles.JoinedBy(userId))
      badges.NewContributionRewardCount += rewards.CountReceivable(userId, circle.Info->Id);
  });
}

void AddOrders(World& world) {
  auto& orders = world.Get<Orders>();
  auto& circles = world.Get<Circles>();
  auto& raids = world.Get<Raids>();
  auto& watch = world.Get<RaidWatch>();
  auto firstCircle = [&circles](Order& order, int64_t userId) {
    auto joined = circles.JoinedBy(userId);
    if (joined.empty()) order.Refuse("that player is in no circle");
    return joined.front().Info->Id;
  };
  orders.Add("stamina", [&](Order& order) {
    auto userId = order.Player();
    auto wanted = int32_t(order.Number());
    for (auto& circle : circles.JoinedBy(userId)) {
      circles.SpendStamina(circle.Info->Id, userId, circle.Self->Stamina());
      circles.RestoreStamina(circle.Info->Id, userId, wanted);
    }
  });
  orders.Add("contribute", [&, firstCircle](Order& order) {
    auto userId = order.Player();
    auto circleId = firstCircle(order, userId);
    raids.Finish(circleId, {.SeasonId = raids.Get(circleId).SeasonId}, false, 0, {{userId, order.Number()}});
    watch.Tell(circleId);
  });
  orders.Add("win", [&, firstCircle](Order& order) {
    auto userId = order.Player();
    auto circleId = firstCircle(order, userId);
    for (auto times = order.Number(); times > 0; --times) {
      auto battles = raids.BattlesOf(circleId);
      if (battles.empty()) order.Refuse("there is nothing to fight");
      auto* row = Vorn::MasterDataCollection::FindBattle(battles.front()->BattleId);
      raids.Finish(circleId, *battles.front(), true, 0, {{userId, row ? row->baseContribution : 0}});
    }
    watch.Tell(circleId);
  });
}

}

void RegisterRaids(World& world) {
  AddRewardCalls(world);
  AddOrders(world);
  world.Get<Raids>().fought.push_back(
      [&circles = world.Get<Circles>()](int64_t circleId, const BattleInfo&, int64_t contribution) {
        circles.AddExp(circleId, contribution);
      });
  world.Get<Services>().On(
      ICircleService::RecoverCircleStaminaAsync,
      [&recovery = world.Get<StaminaRecovery>()](const Caller& caller, int64_t circleId,
                                                 const List<Ref<StaminaResourceInfo>>& payments) {
        return recovery.Recover(caller.userId, circleId, payments);
      });
}

}
