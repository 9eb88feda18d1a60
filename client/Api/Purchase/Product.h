#pragma once

#include <cstdint>
#include <string>

#include "base/Enum.h"

namespace Vorn {

ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)
ENUM(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
     SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)
// The player reads these names in a dialog, so their spelling stays.
ENUM(PurchaseTryResult, PurhcaseStart, ListnerUninitialized, ExistImcompleteAnotherPurchasing,
     ExistProcessAnotherPurchasing, InvalidProductId)

// What the store tells about a product at one moment. A copy keeps its receipt after the confirmation.
struct Product {
  std::string id, storeSpecificId, title;
  bool availableToPurchase = true;
  double localizedPrice = 0;
  std::string isoCurrencyCode = "JPY";
  // Both are empty unless a payment is waiting for its confirmation.
  std::string transactionID, receipt;

  bool HasReceipt() const { return !receipt.empty(); }
};

}
