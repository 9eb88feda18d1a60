#include "core/Shared/Services/BillingService.h"
#include "server/Badges/Badges.h"
#include "server/Circles/Circles.h"
#include "server/Shop/Billing.h"
#include "server/Transport/Services.h"

namespace server {

using namespace VORN;

void RegisterShop(World& world) {
  auto& services = world.Get<Services>();
  auto& shop = world.Get<Shop>();
  auto& billing = world.Get<Billing>();

  services.On(IShopService::ListShopLinenupAsync,
              [&](const Caller& caller, ShopType type) { return shop.List(caller.userId, type); });
  services.On(IShopService::ListCircleShopLinenupAsync, [&](const Caller& caller, int64_t circleId) {
    return shop.ListOfCircle(caller.userId, circleId);
  });
  // The circle shop's ordinary pages buy through this call too.
  services.On(IShopService::PurchaseShopAsync, [&](const Caller& caller, int64_t lineupId, int64_t wareId) {
    return shop.Sell(shop.CustomerOf(caller.userId, std::nullopt), lineupId, wareId);
  });
  services.On(IShopService::PurchaseCircleShopAsync,
              [&](const Caller& caller, int64_t lineupId, int64_t wareId, int64_t circleId) {
                return shop.Sell({caller.userId, circleId}, lineupId, wareId);
              });

  services.On(IShopService::GetBillingLimitationAsync,
              [&](const Caller& caller) { return billing.LimitationOf(caller.userId); });
  services.On(IShopService::SetBillingLimitationAsync,
              [&](const Caller& caller, AgeType age) { return billing.SetAge(caller.userId, age); });
  services.On(IShopService::PreparePurchaseAsync,
              [&](const Caller& caller, int64_t wareId, std::optional<int64_t> circleId) {
                billing.Prepare(caller.userId, wareId, circleId);
              });
  services.On(IShopService::CancelPurchaseAsync,
              [&](const Caller& caller) { billing.Cancel(caller.userId); });
  services.On(IGoogleBillingService::PurchaseShopLineupAsync,
              [&](const Caller& caller, const Text& receipt, int64_t wareId) -> Ref<GooglePurchaseInfo> {
                return GooglePurchaseInfo{billing.Purchase(caller.userId, receipt, wareId)};
              });
  services.On(
      IGoogleBillingService::RestoreAsync,
      [&](const Caller& caller, const Text& productId, const Text& receipt) -> Ref<GooglePurchaseInfo> {
        return GooglePurchaseInfo{billing.Restore(caller.userId, productId, receipt)};
      });

  auto& circles = world.Get<Circles>();
  circles.left.push_back([&](int64_t circleId, int64_t userId) { shop.ForgetMember(circleId, userId); });
  circles.dissolved.push_back([&](int64_t circleId) { shop.ForgetCircle(circleId); });
  world.Get<Badges>().Add(
      [&](int64_t userId, BadgeInfo& badges) { badges.IsNewDailyFreeItem = shop.HasFreeDailyWare(userId); });
}

}
