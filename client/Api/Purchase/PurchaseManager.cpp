#include "client/Api/Purchase/PurchaseManager.h"

#include "base/Log.h"

namespace Vorn {

void PurchaseManager::CreatePurchaseObject() {
  if (purchaseObject_) return;
  auto& object = engine::Object::Create("PurchaseObject");
  purchaseObject_ = object.Add<PurchaseObject>();
  object.KeepOverScenes();
}

void PurchaseManager::Setup(PlatformProducts products, std::function<void()> success,
                            std::function<void(InitializationFailureReason)> failed) {
  if (purchaseObject_) return purchaseObject_->Setup(std::move(products), success, failed);
  base::Log::Error("Dont Create Purchase Object.");
  failed(InitializationFailureReason::PurchasingUnavailable);
}

base::Text PurchaseManager::InitializeFailureReasonString(InitializationFailureReason reason) {
  switch (reason) {
  case InitializationFailureReason::PurchasingUnavailable: return "課金に対応していません。";
  case InitializationFailureReason::NoProductsAvailable: return "購入できるアイテムがありません。";
  case InitializationFailureReason::AppNotKnown: return "不明なプロダクトが送信されました。";
  }
  return nullptr;
}

}
