#include "client/Api/Purchase/PurchaseObject.h"

#include "base/Log.h"

namespace Vorn {

void PurchaseObject::Setup(PlatformProducts products, std::function<void()> success,
                           std::function<void(InitializationFailureReason)> failed) {
  InitializeSuccessEvent = success;
  InitializeFailedEvent = failed;
  if (!success || !failed) return;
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
    if (InitializeFailedEvent) InitializeFailedEvent(*refusal);
    co_return;
  }
  base::Log::Info("[Purchase]IAP初期化成功");
  m_InitializeComplete = true;
  if (InitializeSuccessEvent) InitializeSuccessEvent();
}

}
