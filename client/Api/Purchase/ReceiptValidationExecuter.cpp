#include "client/Api/Purchase/ReceiptValidationExecuter.h"

#include <algorithm>

#include "client/Api/Purchase/StoreListener.h"
#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/BillingService.h"
#include "core/Wire/ApiUtils.h"
#include "core/Wire/StoreReceipt.h"

namespace Vorn {

using VORN::IGoogleBillingService;

namespace {

constexpr const char* NoStatus = "Purchase Error";

// gRPC's own codes by name, the game server's by number.
std::string CodeText(const std::optional<RpcStatus>& status) {
  constexpr const char* names[] = {
      "OK",       "Cancelled",      "Unknown",          "InvalidArgument",   "DeadlineExceeded",
      "NotFound", "AlreadyExists",  "PermissionDenied", "ResourceExhausted", "FailedPrecondition",
      "Aborted",  "OutOfRange",     "Unimplemented",    "Internal",          "Unavailable",
      "DataLoss", "Unauthenticated"};
  if (!status) return NoStatus;
  return size_t(status->Code) < std::size(names) ? names[status->Code] : std::to_string(status->Code);
}

// Whether the server has judged the receipt, and not only turned the player away.
bool IsJudged(const ServiceOutcome& outcome) {
  constexpr int32_t unauthenticated = 16;
  constexpr int32_t turnedAway[] = {unauthenticated, ApiUtils::ErrorCodeMaintenance,
                                    ApiUtils::ErrorCodeBannedAccount, ApiUtils::AccountDeleteApplying};
  return outcome.IsRefused() && !std::ranges::count(turnedAway, outcome.Status->Code);
}

template <class Reply> engine::Routine<> Tell(WebApi::Result<Reply> result) {
  result.Tell();
  co_return;
}

// The purchase is the scene's that stands, which hears when the player has read why it has failed.
template <class Reply> void TellInScene(const WebApi::Result<Reply>& result) {
  engine::StartRoutine(Tell(result), SceneManager::CurrentController());
}

void Complete(const VORN::Ref<VORN::GooglePurchaseInfo>& reply, const StoreListener::PendingInfo& validated) {
  if (reply) ShopSceneApi::KeepPurchaseResult(reply->PurchaseResultInfo);
  StoreListener::Instance().CompletePurchase(validated);
}

}

ReceiptValidationExecuter& ReceiptValidationExecuter::Instance() {
  if (!m_Executer.Lives()) {
    auto& object = engine::Object::Create("ReceiptValidationObject");
    object.KeepOverScenes();
    m_Executer = object.Add<ReceiptValidationExecuter>();
  }
  return *m_Executer;
}

void ReceiptValidationExecuter::ProcessReceiptValidation(const Product& product, int64_t purchase_item_id) {
  m_IsProcessReceiptValidation = !product.id.empty() || purchase_item_id != 0;
  if (m_IsProcessReceiptValidation) Start(PostReceipt(product, purchase_item_id));
}

void ReceiptValidationExecuter::ProcessPendingReceiptValidation(const Product& product) {
  m_IsProcessReceiptValidation = true;
  Start(PostPendingReceipt(product));
}

engine::Routine<> ReceiptValidationExecuter::PostReceipt(Product product, int64_t purchase_item_id) {
  auto result = co_await WebApi::AskForResult(IGoogleBillingService::PurchaseShopLineupAsync,
                                              StoreReceipt::Encode(product.receipt), purchase_item_id);
  TellInScene(result);
  m_IsProcessReceiptValidation = false;
  if (result.IsSuccess()) co_return Complete(result.Response, {product, purchase_item_id});
  StoreListener::Instance().FailedReceiptVallidation(CodeText(result.Status), {product, purchase_item_id},
                                                     IsJudged(result));
}

engine::Routine<> ReceiptValidationExecuter::PostPendingReceipt(Product product) {
  auto result = co_await WebApi::AskForResult(IGoogleBillingService::RestoreAsync, product.storeSpecificId,
                                              StoreReceipt::Encode(product.receipt));
  TellInScene(result);
  m_IsProcessReceiptValidation = false;
  if (result.IsSuccess()) co_return Complete(result.Response, {product, 0});
  StoreListener::Instance().FailedReceiptVallidation(NoStatus, {product, 0}, IsJudged(result));
}

}
