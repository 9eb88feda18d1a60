#pragma once

// Buys one row of a lineup with money, for every screen that sells store products:
//
//   StorePurchase::Start(*this, row,
//                        {.complete = [this] { Start(CompletePurchase()); },
//                         .failure = [](auto reason) { StorePurchase::ShowFailure(reason); },
//                         .refused = [](auto result) { StorePurchase::ShowRefusal("情報", result); }});
//
// It checks the monthly limit, announces the purchase to the server and starts it at the store, all under the
// loading overlay. When an earlier purchase still waits for its validation, that one is restored instead.

#include "client/Api/Purchase/Product.h"
#include "client/Api/Shop/ShopDatum.h"
#include "engine/Core/Object.h"

namespace Vorn {

class StorePurchase {
public:
  // All three are needed, and fall with the owner. None is called when the purchase ends at the monthly
  // limit, at a failed call or in a restoration; the player has been told then.
  struct Outcomes {
    // The server has granted the goods.
    std::function<void()> complete;
    // The store reports a failure, or the player has cancelled.
    std::function<void(PurchaseFailureReason)> failure;
    std::function<void(PurchaseTryResult)> refused;
  };

  static void Start(engine::Component& owner, const ShopLineupItemDatum& row, Outcomes outcomes);

  // After a purchase: brings what the player owns and the monthly limit up to date.
  static engine::Routine<> RefreshAccount();

  static void ShowOverBillinglimitDialog();
  // `onClose` may be null. ShowRefusal closes all dialogs before it.
  static void ShowFailure(PurchaseFailureReason reason, std::function<void()> onClose = nullptr);
  static void ShowRefusal(const base::Text& title, PurchaseTryResult result,
                          std::function<void()> onClose = nullptr);
};

}
