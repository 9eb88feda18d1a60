/*
 * Gives the rest of the program static access to the one PurchaseObject. CreatePurchaseObject must
 * run first, then Setup; the calls after that are forwarded to the object, or logged and dropped
 * while there is none. The frame layer gets its access through hooks that are filled in here.
 */
#include "client/Api/Purchase/PurchaseManager.h"

#include "base/Log.h"
#include "client/Api/Purchase/StoreListener.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneBase.h"

namespace Vorn {

namespace {

using TellFailure = decltype(FrameHooks::PurchaseEvents::ReceiptValidationFailed);

// Adapts a frame handler to the object's event: the purchase item id is dropped, and the handler
// gets the error code with a function that force-completes the product.
void SetValidationFailed(TellFailure tell) {
  PurchaseManager::SetReceiptValidationFailedEvent([tell](auto& errorCode, auto& product, int64_t) {
    tell(errorCode, [&] { StoreListener::Instance().ForceCompletePurchase(product); });
  });
}

// All three handlers are set before the restoration starts, so its outcome goes to this scene and
// not to the screen that set them last.
void RestoreForScene(FrameHooks::PurchaseEvents events) {
  PurchaseManager::SetPurchaseCompleteEvent([events](auto&, int64_t) { events.Complete(); });
  PurchaseManager::SetPurchaseFailureEvent([events](auto&, int64_t, auto) { events.Failure(); });
  SetValidationFailed(events.ReceiptValidationFailed);
  PurchaseManager::RestorePurchase();
}

}

void PurchaseManager::CreatePurchaseObject() {
  // A second call changes nothing, so handlers set since the first one survive.
  if (purchaseObject_) return;
  auto& object = engine::Object::Create("PurchaseObject");
  purchaseObject_ = object.Add<PurchaseObject>();
  object.KeepOverScenes();
  // The handler in force until a screen or a restoring scene sets its own.
  SetValidationFailed(SceneBase::ReceiptValidationFailed);
  FrameHooks::Get().Purchases = {HasPendingProduct, RestoreForScene};
}

bool PurchaseManager::Exists() {
  if (!purchaseObject_) base::Log::Error("Dont Create Purchase Object.");
  return bool(purchaseObject_);
}

void PurchaseManager::Setup(PlatformProducts products, std::function<void()> success,
                            std::function<void(InitializationFailureReason)> failed) {
  if (Exists()) return purchaseObject_->Setup(std::move(products), success, failed);
  // Reached only without a purchase object, so the caller still gets its answer, at once.
  failed(InitializationFailureReason::PurchasingUnavailable);
}

void PurchaseManager::SetPurchaseCompleteEvent(PurchaseObject::CompleteAction action) {
  if (Exists()) purchaseObject_->PurchaseCompleteEvent = std::move(action);
}

void PurchaseManager::SetPurchaseFailureEvent(PurchaseObject::FailureAction action) {
  if (Exists()) purchaseObject_->PurchaseFailureEvent = std::move(action);
}

void PurchaseManager::SetReceiptValidationFailedEvent(PurchaseObject::ValidationFailedAction action) {
  if (Exists()) purchaseObject_->ReceiptValidationFailedEvent = std::move(action);
}

PurchaseTryResult
PurchaseManager::StartPurchase(const std::string& product_id, int64_t purchase_item_id,
                               const std::function<void()>& purchase_start_action,
                               const std::function<void(PurchaseTryResult)>& purchase_failure_action) {
  if (!Exists()) return PurchaseTryResult::ListnerUninitialized;
  return purchaseObject_->StartPurchase(product_id, purchase_item_id, purchase_start_action,
                                        purchase_failure_action);
}

void PurchaseManager::RestorePurchase() {
  if (Exists()) purchaseObject_->ProcessImCompleteProduct();
}

bool PurchaseManager::HasPendingProduct() {
  // Tested in this order because the object asks the StoreListener, whose instance Setup creates.
  // Exists isn't used, so asking early is answered with false and logs nothing.
  return purchaseObject_ && purchaseObject_->IsInitialized() && purchaseObject_->HasPendingProduct();
}

base::Text PurchaseManager::InitializeFailureReasonString(InitializationFailureReason reason) {
  switch (reason) {
  case InitializationFailureReason::PurchasingUnavailable: return "課金に対応していません。";
  case InitializationFailureReason::NoProductsAvailable: return "購入できるアイテムがありません。";
  case InitializationFailureReason::AppNotKnown: return "不明なプロダクトが送信されました。";
  }
  // Only a value outside the enumeration gets here, and its text is null.
  return nullptr;
}

}
