#include "client/Api/Purchase/PurchaseManager.h"

#include "base/Log.h"

namespace Vorn {

void PurchaseObject::Setup(PlatformProducts products, std::function<void()> success,
                           std::function<void(InitializationFailureReason)> failed) {
  InitializeSuccessEvent = success;
  InitializeFailedEvent = failed;
  if (m_InitializeComplete) return success();
  if (m_InitializeStart || products.platform_products.empty()) {
    return failed(InitializationFailureReason::PurchasingUnavailable);
  }
  ProductList = std::move(products);
  m_InitializeStart = true;
  Start(Initialize());
}

engine::Routine<> PurchaseObject::Initialize() {
  base::Log::Info("[Purchase]IAP初期化開始");
  auto refusal = co_await Store::Initialize(ProductList);
  m_InitializeStart = false;
  if (refusal) {
    base::Log::Warn("[PurchaseError]IAP初期化失敗:" + std::string(base::EnumName(*refusal)));
    co_return InitializeFailedEvent(*refusal);
  }
  base::Log::Info("[Purchase]IAP初期化成功");
  m_InitializeComplete = true;
  InitializeSuccessEvent();
}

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
