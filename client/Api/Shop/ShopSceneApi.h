#pragma once

// The calls to the shop service.

#include "client/Net/Answer.h"
#include "core/Shared/Services/ShopService.h"

namespace Vorn {

class ShopSceneApi {
public:
  using Lineups = VORN::List<VORN::Ref<VORN::ShopLinenupInfo>>;
  using Result = VORN::Ref<VORN::ShopPurchaseResultInfo>;
  using Limitation = VORN::Ref<VORN::BillingLimitationInfo>;

  // `isAskedFor`: the player waits for them, and is told of a failure.
  static Asking<Lineups> ListShopLinenup(VORN::ShopType shopType, bool isAskedFor = true);
  static Asking<Lineups> ListCircleShopLineup(int64_t circleId, bool isAskedFor = true);

  // `shopId` is the lineup, `lineupId` the row. Both bring balances, cards, items and skins up to date.
  static Asking<Result> PurchaseShop(int64_t shopId, int64_t lineupId);
  static Asking<Result> PurhaseCircleShop(int64_t shopId, int64_t lineupId, int64_t circleId);

  // Both keep the reply in Account::billingLimitationInfo.
  static Asking<Limitation> GetBillingLimitation();
  static Asking<Limitation> SetBillingLimitation(VORN::AgeType type);

  // Announces a store purchase. This is where the server refuses one: a paid receipt is always granted.
  static Asking<void> PreparePurchase(int64_t productLineupId, std::optional<int64_t> circleId = {});
  static Asking<void> CancelPurchase();

  // Puts the items, skins and premium stones of a purchase into the caches, as far as they came.
  static void KeepPurchaseResult(const Result& result);
};

}
