#pragma once

// The way to the device's store. It is opened once a run, with everything that the game sells there. A
// purchase then takes these steps, so that a kill after any of them loses nothing and grants nothing twice:
//
//   the store takes the payment → the receipt is written to its file → the server validates it and grants the
//   goods → the purchase is confirmed at the store → the file is deleted
//
// Screens buy through StorePurchase (client/Common/Buying), which adds the monthly limit and the dialogs.

#include "base/Event.h"
#include "client/Api/Purchase/PurchaseObject.h"

namespace Vorn {

class PurchaseManager {
public:
  // A purchase was validated and confirmed, or restored; for the attribution service and the header.
  static inline base::Event<const Product&> ProductValidated;

  // Once, at the program's start.
  static void CreatePurchaseObject();
  // Exactly one of the two is called, and both are needed. Without a purchase object that is `failed`.
  static void Setup(PlatformProducts products, std::function<void()> success,
                    std::function<void(InitializationFailureReason)> failed);

  // Each handler stays until it is replaced, so a screen binds it to itself (engine::Bound).
  static void SetPurchaseCompleteEvent(PurchaseObject::CompleteAction action);
  static void SetPurchaseFailureEvent(PurchaseObject::FailureAction action);
  static void SetReceiptValidationFailedEvent(PurchaseObject::ValidationFailedAction action);

  // A refusal is told to `purchase_failure_action`, except ExistImcompleteAnotherPurchasing and
  // ListnerUninitialized, which are only returned.
  static PurchaseTryResult
  StartPurchase(const std::string& product_id, int64_t purchase_item_id,
                const std::function<void()>& purchase_start_action,
                const std::function<void(PurchaseTryResult)>& purchase_failure_action);
  // Validates the oldest purchase that waits for restoration.
  static void RestorePurchase();

  static bool HasPendingProduct();
  // For the player.
  static base::Text InitializeFailureReasonString(InitializationFailureReason reason);

private:
  // Logs when there is no purchase object.
  static bool Exists();

  static inline engine::Handle<PurchaseObject> purchaseObject_;
};

}
