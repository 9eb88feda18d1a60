#include "client/Common/Buying/StorePurchase.h"

#include "base/Format.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/Tools/Debug/Debuggen.h"

namespace Vorn {

namespace {

void StartAtStore(engine::Component& owner, const std::string& productId, int64_t rowId,
                  const StorePurchase::Outcomes& outcomes) {
  PurchaseManager::SetPurchaseCompleteEvent([life = owner.Life(), outcomes](auto&, int64_t) {
    life.expired() ? LoadingManager::CloseLoading() : outcomes.complete();
  });
  PurchaseManager::SetPurchaseFailureEvent(
      Bound(owner, [outcomes](auto&, int64_t, auto reason) { outcomes.failure(reason); }));
  auto result = PurchaseManager::StartPurchase(productId, rowId, nullptr, outcomes.refused);
  if (result != PurchaseTryResult::ExistImcompleteAnotherPurchasing) return;
  LoadingManager::CloseLoading();
  if (auto scene = SceneManager::CurrentController()) scene->RestorePurchaseFlow();
}

}

void StorePurchase::Start(engine::Component& owner, const ShopLineupItemDatum& row, Outcomes outcomes) {
  auto* product = MasterDataCollection::FindPlatformProduct(row.GoogleProdcutId);
  if (!product) {
    return ツール::Debuggen::LogError(
        base::Format("Nof Found Product => Id : {0}, AppleProductId : {1}, GoogleProductId : {2}", row.Id,
                     row.AppleProductId, row.GoogleProdcutId));
  }
  auto& limitation = Account::billingLimitationInfo;
  if (limitation && Account::IsBillingLimitOver(product->price + limitation->BillingSummary))
    return ShowOverBillinglimitDialog();
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  // The routine ends with the owner, so the reference holds.
  auto prepared = [&owner, product, rowId = row.Id, outcomes] {
    StartAtStore(owner, product->productId, rowId, outcomes);
  };
  owner.Start(ShopSceneApi::PreparePurchase(row.Id, prepared, LoadingManager::CloseLoading));
}

engine::Routine<> StorePurchase::RefreshAccount() {
  co_await WebApi::GetHeader(nullptr, LoadingManager::CloseLoading);
  co_await ShopSceneApi::GetBillingLimitation(nullptr, LoadingManager::CloseLoading);
  LoadingManager::CloseLoading();
}

void StorePurchase::ShowOverBillinglimitDialog() {
  DialogManager::Instance()->OpenMessage("情報", "今月の購入制限額を超えています。");
}

void StorePurchase::ShowFailure(PurchaseFailureReason reason, std::function<void()> onClose) {
  LoadingManager::CloseLoading();
  bool isCancelled = reason == PurchaseFailureReason::UserCancelled;
  DialogManager::Instance()->OpenMessage(
      "購入", isCancelled ? "購入をキャンセルしました。" : "購入に失敗しました。", [onClose](Dialog&) {
        if (onClose) onClose();
      });
}

void StorePurchase::ShowRefusal(const base::Text& title, PurchaseTryResult result,
                                std::function<void()> onClose) {
  LoadingManager::CloseLoading();
  auto closed = [onClose](Dialog&) {
    DialogManager::Instance()->AllClose();
    if (onClose) onClose();
  };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(title, {{0, "OK", ButtonType::Negative}}, nullptr, closed),
      SimpleTextDialogContent::Create(base::Format("購入に失敗しました\n{0}", result)));
}

}
