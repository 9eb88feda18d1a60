#pragma once

// The calls to the shop service. Both callbacks may be null. A purchase whose header refresh fails calls
// `errorCallback` and then `callback` too, since the goods have been bought.

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/ShopService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class ShopSceneApi {
public:
  using Lineups = VORN::List<VORN::Ref<VORN::ShopLinenupInfo>>;
  using Result = VORN::Ref<VORN::ShopPurchaseResultInfo>;
  using Limitation = VORN::Ref<VORN::BillingLimitationInfo>;

  static engine::Routine<> ListShopLinenup(VORN::ShopType shopType, Callback<Lineups> callback,
                                           ErrorCallback errorCallback);
  static engine::Routine<> ListCircleShopLineup(int64_t circleId, Callback<Lineups> callback,
                                                ErrorCallback errorCallback);

  // `shopId` is the lineup, `lineupId` the row. Both refresh the cached header, items and skins.
  static engine::Routine<> PurchaseShop(int64_t shopId, int64_t lineupId, Callback<Result> callback,
                                        ErrorCallback errorCallback);
  static engine::Routine<> PurhaseCircleShop(int64_t shopId, int64_t lineupId, int64_t circleId,
                                             Callback<Result> callback, ErrorCallback errorCallback);

  // Both keep the reply in Account::billingLimitationInfo.
  static engine::Routine<> GetBillingLimitation(Callback<Limitation> callback, ErrorCallback errorCallback);
  static engine::Routine<> SetBillingLimitation(VORN::AgeType type, Callback<Limitation> callback,
                                                ErrorCallback errorCallback);

  // Announces a store purchase. This is where the server refuses one: a paid receipt is always granted.
  static engine::Routine<> PreparePurchase(int64_t productLineupId, std::function<void()> callback,
                                           ErrorCallback errorCallback);
  static engine::Routine<> PreparePurchase(int64_t productLineupId, std::optional<int64_t> circleId,
                                           std::function<void()> callback, ErrorCallback errorCallback);
  static engine::Routine<> CancelPurchase(std::function<void()> callback, ErrorCallback errorCallback);

  // Puts the items, skins and premium stones of a purchase into the caches, as far as they came.
  static void KeepPurchaseResult(const Result& result);
};

}
