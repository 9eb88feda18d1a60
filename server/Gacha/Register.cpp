// Orders for plays:
//
//   mileage NAME GACHA N          raises the player's ceiling count of that gacha
//   share-gacha NAME GACHA        as if the player had bought it for the circle that they joined first

#include "server/Badges/Badges.h"
#include "server/Circles/Circles.h"
#include "server/Gacha/Gachas.h"
#include "server/Gacha/ShareGachas.h"
#include "server/Orders/Orders.h"

namespace server {

using namespace VORN;

// Ties the share gachas to the circles, the services, the badges and the orders. The handlers
// outlive this function, so they hold references to the world's objects and copies of local
// helpers.
static void RegisterShareGachas(World& world) {
  auto& services = world.Get<Services>();
  auto& circles = world.Get<Circles>();
  auto& shares = world.Get<ShareGachas>();
  // Circles gets a function to ask through, for the gachas that wait for one member of one circle.
  circles.shareGachasOf = [&](int64_t circleId, int64_t userId) { return shares.Waiting(circleId, userId); };
  auto waiting = [&](const Caller& caller, int64_t circleId) {
    // The result is dropped; the call is here as the membership check, ahead of the list.
    circles.GetAsMember(circleId, caller.userId);
    return shares.Waiting(circleId, caller.userId);
  };
  services.On(IGachaService::GetShareGachaInfoAsync, waiting);
  // `waiting` is captured by copy, as the local one ends with this function. The count comes from
  // the same list as the call above, so the two agree.
  services.On(IBadgeService::GetShareGachaCountAsync, [waiting](const Caller& caller, int64_t circleId) {
    return int32_t(waiting(caller, circleId).size());
  });
  services.On(IGachaService::RollShareGachaAsync, [&](const Caller& caller, int64_t circleId, int64_t id) {
    return shares.Roll(circleId, caller.userId, id);
  });
  // Added to a list of callbacks, so that other parts can react to the end of a circle as well.
  circles.dissolved.push_back([&](int64_t circleId) { shares.Forget(circleId); });
  world.Get<Badges>().Add([&](int64_t userId, BadgeInfo& badges) {
    // Sums over all circles of the player: two waiting in one and one in another add 3.
    for (auto& circle : circles.JoinedBy(userId))
      badges.ShareGachaCount += int32_t(shares.Waiting(circle.Info->Id, userId).size());
  });
  world.Get<Orders>().Add("share-gacha", [&](Order& order) {
    auto userId = order.Player();
    auto joined = circles.JoinedBy(userId);
    // Has to come before front(), which is undefined on an empty list.
    if (joined.empty()) order.Refuse("the player has no circle");
    shares.Open(joined.front().Info->Id, userId, order.Number());
  });
}

void RegisterGacha(World& world) {
  auto& services = world.Get<Services>();
  auto& catalog = world.Get<GachaCatalog>();
  auto& gachas = world.Get<Gachas>();
  services.On(IGachaService::GetGachaListAsync,
              [&](const Caller& caller) { return gachas.List(caller.userId); });
  services.On(IGachaService::GetGachaInfoAsync,
              [&](const Caller&, int64_t gachaId) { return catalog.InfoOf(catalog.Find(gachaId)); });
  services.On(IGachaService::GetGachaWinningRatesAsync,
              [&](const Caller&, int64_t gachaId) { return catalog.RatesOf(catalog.Find(gachaId)); });
  services.On(IGachaService::RollGachaAsync, [&](const Caller& caller, int64_t gachaId, int32_t times,
                                                 const Ref<GachaResourceInfo>& resource) {
    // A missing resource becomes a default one, so Roll's price check deals with it and no null is
    // dereferenced.
    return gachas.Roll(caller.userId, gachaId, times, resource ? *resource : GachaResourceInfo{});
  });
  services.On(IGachaService::ConvertGemToGachaGem, [&](const Caller& caller, int64_t amount) {
    return gachas.ConvertGems(caller.userId, amount);
  });
  services.On(IGachaService::GetGachaExchangeInfo, [&](const Caller& caller, int64_t gachaId) {
    return gachas.CeilingOf(caller.userId, gachaId);
  });
  services.On(IGachaService::ExchangeGachaCount,
              [&](const Caller& caller, int64_t gachaId, int64_t itemId, int64_t gachaCount) {
                // `itemId` is the unique card id that CeilingItemsOf sends out, and `gachaCount`
                // is the price that the player expects to pay.
                return gachas.ExchangeCount(caller.userId, gachaId, itemId, gachaCount);
              });
  services.On(IGachaService::GetGachaPointExchangeInfoAsync,
              [&](const Caller& caller) { return gachas.PointsOf(caller.userId); });
  services.On(IGachaService::ExchangeGachaPoint,
              [&](const Caller& caller, int64_t id) { return gachas.ExchangePoints(caller.userId, id); });
  // CanExchangeCount looks only at counts whose term still runs; gacha points don't light this
  // badge.
  world.Get<Badges>().Add([&](int64_t userId, BadgeInfo& badges) {
    badges.CanExchangeGachaCount = gachas.CanExchangeCount(userId);
  });
  world.Get<Orders>().Add("mileage", [&](Order& order) {
    auto userId = order.Player();
    // The order's cells are read one after another: the player, the gacha, then the number of
    // draws. The gacha has its own statement because C++ doesn't fix the order in which arguments
    // of one call are evaluated, and the two numbers could change places.
    auto& gacha = catalog.Find(order.Number());
    // Raises the count alone: no card is given, nothing is paid and no deed is reported.
    gachas.AddCount(userId, gacha, order.Number());
  });
  RegisterShareGachas(world);
}

}
