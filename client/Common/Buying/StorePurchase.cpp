/*
 * Takes a store purchase from the tapped row to the end of the store's work, and holds the dialogs
 * for its results. Start finds the product and runs Buy as a routine of the owner. Buy checks the
 * limit, prepares the purchase on the server, and only then turns to the store; a product already
 * paid for skips the first two steps. Results come back through the handlers that StartAtStore
 * registers with PurchaseManager.
 */
#include "client/Common/Buying/StorePurchase.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Api/Purchase/StoreListener.h"
#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Common/Buying/BillingLimitation.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/HoldingsFetch.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "engine/Core/Loop.h"

namespace Vorn {

namespace {

// Whether the store has taken the order.
bool StartAtStore(engine::Component& owner, const std::string& productId, int64_t rowId,
                  const StorePurchase::Outcomes& outcomes) {
  // Not before the store has taken the order: an earlier purchase may still be on its way to its own
  // handlers.
  auto started = [&] {
    // Completion handlers get the id of the item granted, so one for another row is ignored. The
    // outer lambda borrows its locals by reference and may run only during StartPurchase; the
    // handlers keep copies.
    PurchaseManager::SetPurchaseCompleteEvent([life = owner.Life(), rowId, outcomes](auto&, int64_t itemId) {
      if (!life.expired() && itemId == rowId) outcomes.complete();
    });
    PurchaseManager::SetPurchaseFailureEvent(
        Bound(owner, [outcomes](auto&, int64_t, auto reason) { outcomes.failure(reason); }));
  };
  auto result = PurchaseManager::StartPurchase(productId, rowId, started, outcomes.refused);
  // The uninitialized listener is reported here; for other refusals StartPurchase has been given
  // the callback itself.
  if (result == PurchaseTryResult::ListnerUninitialized) outcomes.refused(result);
  if (result == PurchaseTryResult::ExistImcompleteAnotherPurchasing) {
    if (auto scene = SceneManager::CurrentController()) scene->RestorePurchaseFlow();
  }
  return result == PurchaseTryResult::PurhcaseStart;
}

// Without limit data nothing counts as over. Otherwise the price is added to the sum already
// spent: 500 after 4500 is tested as 5000.
bool IsOverLimit(int32_t price) {
  auto& limitation = Account::billingLimitationInfo;
  return limitation && Account::IsBillingLimitOver(price + limitation->BillingSummary);
}

// Else the player has been told.
engine::Routine<bool> IsWithinLimit(int32_t price) {
  // The data at hand is enough to let a purchase through, but not to forbid one; only then is the
  // server asked.
  if (!IsOverLimit(price)) co_return true;
  // Another month may have begun since the shop was opened, with a new sum and no age bracket yet.
  auto limitation = co_await ShopSceneApi::GetBillingLimitation();
  if (!limitation) co_return false;
  auto* brackets = engine::Loop::FindFirst<BillingLimitationBase>();
  if (brackets && !BillingLimitationBase::IsRegistered(*limitation)) {
    // The purchase ends here even if the player picks a bracket, and has to be started again.
    brackets->SelectBillingLimitation(nullptr);
    co_return false;
  }
  // The same test again, now after the fetch.
  if (!IsOverLimit(price)) co_return true;
  StorePurchase::ShowOverBillinglimitDialog();
  co_return false;
}

// A routine of the owner.
engine::Routine<> Buy(engine::Handle<engine::Component> owner, std::string productId, int32_t price,
                      int64_t rowId, StorePurchase::Outcomes outcomes) {
  // Lives as long as the routine, so the overlay stays through each wait and goes at any return.
  Loading busy;
  // What is paid already is restored, whatever would forbid another payment.
  bool isPaid = StoreListener::Instance().HasOpenPayment(productId);
  // The limit comes first, so the server hears of no purchase that the limit forbids.
  if (!isPaid && (!co_await IsWithinLimit(price) || !co_await ShopSceneApi::PreparePurchase(rowId)))
    co_return;
  if (!StartAtStore(*owner, productId, rowId, outcomes)) co_return;
  // The order has only been started; waiting here keeps the overlay up while the store is at work.
  co_await engine::Until([] { return !StoreListener::Instance().IsPurchasing(); });
}

}

void StorePurchase::Start(engine::Component& owner, const ShopLineupItemDatum& row, Outcomes outcomes) {
  auto* product = MasterDataCollection::FindPlatformProduct(row.GoogleProdcutId);
  // Only logged: none of the outcomes is called and no routine starts.
  if (!product) {
    return base::Log::Error(
        base::Format("Nof Found Product => Id : {0}, AppleProductId : {1}, GoogleProductId : {2}", row.Id,
                     row.AppleProductId, row.GoogleProdcutId));
  }
  owner.Start(Buy(&owner, product->productId, product->price, row.Id, std::move(outcomes)));
}

engine::Routine<> StorePurchase::RefreshAccount() {
  Loading busy;
  co_await HoldingsFetch::Finish();
  co_await ShopSceneApi::GetBillingLimitation();
}

void StorePurchase::ShowOverBillinglimitDialog() {
  DialogManager::Instance()->OpenMessage("情報", "今月の購入制限額を超えています。");
}

void StorePurchase::ShowFailure(PurchaseFailureReason reason, std::function<void()> onClose) {
  bool isCancelled = reason == PurchaseFailureReason::UserCancelled;
  DialogManager::Instance()->OpenMessage(
      "購入", isCancelled ? "購入をキャンセルしました。" : "購入に失敗しました。", [onClose](Dialog&) {
        if (onClose) onClose();
      });
}

void StorePurchase::ShowRefusal(const base::Text& title, PurchaseTryResult result,
                                std::function<void()> onClose) {
  auto closed = [onClose](Dialog&) {
    // Before onClose, so that a dialog opened by onClose isn't closed along with the others.
    DialogManager::Instance()->AllClose();
    if (onClose) onClose();
  };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(title, {{0, "OK", ButtonType::Negative}}, nullptr, closed),
      SimpleTextDialogContent::Create(base::Format("購入に失敗しました\n{0}", result)));
}

}
