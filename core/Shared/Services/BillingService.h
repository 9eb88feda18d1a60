#pragma once

// After the store has taken the money, its receipt goes to the server, which grants what was bought.
// `receipt` is the store's text in Base64, `productLineupId` the content that was bought.

#include "core/Shared/Service.h"
#include "core/Shared/Services/ShopService.h"

namespace VORN {

struct GooglePurchaseInfo {
  Ref<ShopPurchaseResultInfo> PurchaseResultInfo;
  FIELDS(PurchaseResultInfo)
};

struct ApplePurchaseInfo {
  Ref<ShopPurchaseResultInfo> PurchaseResultInfo;
  FIELDS(PurchaseResultInfo)
};

// Restoring is for receipts that turn up when no purchase is under way. It names the product first.
CONTRACT(IGoogleBillingService, GoogleBillingServiceClient,
  (PurchaseShopLineupAsync, Goods | Repeatable | MayBeNil | Slow,
   Ref<GooglePurchaseInfo>(Text receipt, int64_t productLineupId)),
  (PurchaseCircleShopLineupAsync, Goods | Repeatable | MayBeNil | Slow,
   Ref<GooglePurchaseInfo>(Text receipt, int64_t productLineupId, int64_t circleId)),
  (RestoreAsync, Goods | Repeatable | MayBeNil | Slow, Ref<GooglePurchaseInfo>(Text productId, Text receipt)))

CONTRACT(IAppleBillingService, AppleBillingServiceClient,
  (PurchaseShopLineupAsync, Goods | Repeatable | MayBeNil | Slow,
   Ref<ApplePurchaseInfo>(Text receipt, int64_t productLineupId)),
  (PurchaseCircleShopLineupAsync, Goods | Repeatable | MayBeNil | Slow,
   Ref<ApplePurchaseInfo>(Text receipt, int64_t productLineupId, int64_t circleId)),
  (RestoreAsync, Goods | Repeatable | MayBeNil | Slow, Ref<ApplePurchaseInfo>(Text productId, Text receipt)))

}
