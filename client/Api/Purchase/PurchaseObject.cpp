/*
 * Connects the store listener, the receipt validation and the screen's handlers. A purchase goes
 * from StartPurchase to the listener, whose PurchasingAction starts the validation; the listener's
 * later events report the result, which is passed on to the handlers. Setup has to succeed first:
 * until m_InitializeComplete is set, purchases are refused and purchase events ignored, apart from
 * the notice that a receipt wasn't saved.
 */
#include "client/Api/Purchase/PurchaseObject.h"

#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Api/Purchase/ReceiptValidationExecuter.h"
#include "client/Api/Purchase/StoreListener.h"
#include "client/Frame/PurchaseTexts.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

void PurchaseObject::Setup(PlatformProducts products, std::function<void()> success,
                           std::function<void(InitializationFailureReason)> failed) {
  InitializeSuccessEvent = success;
  InitializeFailedEvent = failed;
  if (!success || !failed) return;
  StoreListener::CreateInstance();
  ReceiptValidationExecuter::CreateInstance();
  // A later Setup doesn't open the store again. It queues the open purchases and reports success
  // at once.
  if (m_InitializeComplete) {
    StoreListener::Instance().QueueOpenPurchases();
    return success();
  }
  if (m_InitializeStart || products.platform_products.empty()) {
    return failed(InitializationFailureReason::PurchasingUnavailable);
  }
  ProductList = std::move(products);
  // The listener's events are connected before it is initialized, so that no report from it is
  // missed.
  EventReset();
  StoreListener::Instance().Initialize(ProductList);
  m_InitializeStart = true;
}

void PurchaseObject::EventReset() {
  auto hear = [this](auto& event, auto handler) {
    // Cleared first, since Setup can run again after a failed start and a handler added twice
    // would process each purchase twice.
    event.Clear();
    event.Add(Life(), std::bind_front(handler, this));
  };
  auto& listener = StoreListener::Instance();
  hear(listener.InitializeSucceedAction, &PurchaseObject::InitializeSuccess);
  hear(listener.InitializeFailedAction, &PurchaseObject::InitializeFailed);
  hear(listener.PurchasingAction, &PurchaseObject::StoreBuySuccess);
  hear(listener.PurchaseFailedAction, &PurchaseObject::StoreBuyFailed);
  hear(listener.PurchaseCompleteAction, &PurchaseObject::ReceiptValidated);
  hear(listener.ReceiptValidationFailedAction, &PurchaseObject::ReceiptValidateFailed);
  hear(listener.ReceiptNotSavedAction, &PurchaseObject::ReceiptNotSaved);
}

PurchaseTryResult PurchaseObject::StartPurchase(const std::string& product_id, int64_t purchase_item_id,
                                                const std::function<void()>& start,
                                                const std::function<void(PurchaseTryResult)>& failure) {
  using enum PurchaseTryResult;
  if (!m_InitializeComplete) return ListnerUninitialized;
  auto result = StoreListener::Instance().PurchaseStart(product_id, purchase_item_id);
  if (result == PurhcaseStart) {
    // Exactly one path is taken: a start calls `start`, a refusal calls `failure`, and an
    // incomplete earlier purchase is only returned, leaving the caller to deal with it.
    if (start) start();
  } else if (result != ExistImcompleteAnotherPurchasing) {
    if (failure) failure(result);
  }
  return result;
}

void PurchaseObject::ProcessImCompleteProduct() {
  // While a receipt is being validated the request is dropped, not queued, so the caller has to
  // ask again later.
  if (ReceiptValidationExecuter::Instance().IsProcessReceiptValidation()) return;
  StoreListener::Instance().ProcessPendingProduct();
}

bool PurchaseObject::HasPendingProduct() const { return StoreListener::Instance().HasPendingProduct(); }

void PurchaseObject::InitializeSuccess() {
  m_InitializeStart = false;
  // The flags change before the event, so its handler can already start a purchase.
  m_InitializeComplete = true;
  if (InitializeSuccessEvent) InitializeSuccessEvent();
}

void PurchaseObject::InitializeFailed(InitializationFailureReason reason) {
  // With both flags cleared, Setup can be tried again.
  m_InitializeStart = m_InitializeComplete = false;
  if (InitializeFailedEvent) InitializeFailedEvent(reason);
}

void PurchaseObject::StoreBuySuccess(const Product& product, int64_t purchaseItemId, bool isPending) {
  if (!m_InitializeComplete) return;
  auto& executer = ReceiptValidationExecuter::Instance();
  // A pending purchase is validated without the purchase item id, which only the path for a
  // purchase just made hands on.
  if (isPending) return executer.ProcessPendingReceiptValidation(product);
  executer.ProcessReceiptValidation(product, purchaseItemId);
}

// The handlers are copied before they run, since they may replace themselves.
void PurchaseObject::StoreBuyFailed(const Product& product, int64_t purchaseItemId,
                                    PurchaseFailureReason reason) {
  if (!m_InitializeComplete) return;
  if (auto event = PurchaseFailureEvent) event(product, purchaseItemId, reason);
}

void PurchaseObject::ReceiptValidated(const Product& product, int64_t purchaseItemId) {
  if (!m_InitializeComplete) return;
  // Listeners to every validated product hear of it before the screen's own handler. The executer
  // is stopped last, after both have run.
  PurchaseManager::ProductValidated(product);
  if (auto event = PurchaseCompleteEvent) event(product, purchaseItemId);
  ReceiptValidationExecuter::Instance().ForceStop();
}

void PurchaseObject::ReceiptValidateFailed(const base::Text& errorCode, const Product& product,
                                           int64_t purchaseItemId) {
  if (!m_InitializeComplete) return;
  // ProductValidated stays silent here, but the executer is stopped just as after a success.
  if (auto event = ReceiptValidationFailedEvent) event(errorCode, product, purchaseItemId);
  ReceiptValidationExecuter::Instance().ForceStop();
}

void PurchaseObject::ReceiptNotSaved() {
  // No handler is called for this; the player only sees a message, and nothing happens when there
  // is no dialog manager.
  if (auto dialogs = DialogManager::Instance()) dialogs->OpenMessage("情報", ReceiptValidationFailedText);
}

}
