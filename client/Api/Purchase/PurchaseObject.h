#pragma once

// Holds the state of the store's set-up and the events of whoever buys, and passes each purchase between the
// StoreListener and the ReceiptValidationExecuter. It lasts as long as the program.

#include <functional>

#include "client/Api/Purchase/PlatformProducts.h"
#include "client/Api/Purchase/Product.h"
#include "engine/Core/Object.h"

namespace Vorn {

class PurchaseObject : public engine::Component {
public:
  using CompleteAction = std::function<void(const Product&, int64_t purchaseItemId)>;
  using FailureAction = std::function<void(const Product&, int64_t purchaseItemId, PurchaseFailureReason)>;
  using ValidationFailedAction =
      std::function<void(const base::Text& errorCode, const Product&, int64_t purchaseItemId)>;

  std::function<void()> InitializeSuccessEvent;
  std::function<void(InitializationFailureReason)> InitializeFailedEvent;
  CompleteAction PurchaseCompleteEvent;
  FailureAction PurchaseFailureEvent;
  ValidationFailedAction ReceiptValidationFailedEvent;
  PlatformProducts ProductList;

  // When a set-up runs already, its end is told to the newest callers.
  void Setup(PlatformProducts products, std::function<void()> success,
             std::function<void(InitializationFailureReason)> failed);
  PurchaseTryResult StartPurchase(const std::string& product_id, int64_t purchase_item_id,
                                  const std::function<void()>& start,
                                  const std::function<void(PurchaseTryResult)>& failure);
  // Validates one queued purchase, unless a validation is under way.
  void ProcessImCompleteProduct();

  bool IsInitialized() const { return m_InitializeComplete; }
  bool HasPendingProduct() const;

private:
  // Registers this object's handlers with the listener, in place of all others.
  void EventReset();
  void InitializeSuccess();
  void InitializeFailed(InitializationFailureReason reason);
  void StoreBuySuccess(const Product& product, int64_t purchaseItemId, bool isPending);
  void StoreBuyFailed(const Product& product, int64_t purchaseItemId, PurchaseFailureReason reason);
  void ReceiptValidated(const Product& product, int64_t purchaseItemId);
  void ReceiptValidateFailed(const base::Text& errorCode, const Product& product, int64_t purchaseItemId);
  void ReceiptNotSaved();

  bool m_InitializeStart = false, m_InitializeComplete = false;
};

}
