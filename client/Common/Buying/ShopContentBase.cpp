/*
 * Carries a tap on a shop row through to a finished purchase. The confirmation splits the path:
 * store products go to StorePurchase, and other rows are checked against the balance and then
 * bought from the server. Both paths meet in Buy, which reports success and, once closed, tells
 * the listeners that the lineup may have changed. A shortage, a refusal or a failed payment leaves
 * the path before that.
 */
#include "client/Common/Buying/ShopContentBase.h"

#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Buying/ShopBuyConfirmContent.h"
#include "client/Common/Buying/StorePurchase.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

using VORN::ShopPurchaseContentType;

namespace {

const char* ShortageText(ShopPurchaseContentType type) {
  switch (type) {
  case ShopPurchaseContentType::Item: return "必要なアイテムが足りません。";
  case ShopPurchaseContentType::Gold: return "必要なコインが足りません。";
  case ShopPurchaseContentType::Gem: return "交換に必要な石が不足しております。\n購入しますか？";
  }
  // A type without a case above gets an empty text.
  return "";
}

}

void ShopContentBase::OnClick(const ShopLineupItemDatum& itemDatum) {
  auto& body = Instantiate<ShopBuyConfirmContentBase>(shopBuyConfirmContent);
  // A page that has not been given a lineup yet passes an empty one.
  body.Setup(itemDatum, datum_.value_or(ShopDatum()));
  // The row is captured by value, because the answer comes after this call has returned and its
  // reference may be gone.
  auto selected = Bound(*this, [this, itemDatum](int32_t id) {
    if (id == 1) itemDatum.IsProduct() ? ProductBuyCheck(itemDatum) : BuyQuantityCheck(itemDatum);
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("商品購入確認", {{0, "キャンセル", ButtonType::Negative}, {1, "購入"}}, selected),
      body);
}

void ShopContentBase::BuyQuantityCheck(const ShopLineupItemDatum& itemDatum) {
  // A balance equal to the price is enough: 300 against 300 goes on to the purchase.
  if (ShopUtility::GetBalance(itemDatum) < itemDatum.PurchaseContentQuantity)
    return OnPurchaseNotEnough(itemDatum);
  Start(BuyCheck(itemDatum));
}

void ShopContentBase::OnPurchaseNotEnough(const ShopLineupItemDatum& itemDatum) {
  // The handler already knows button 1, but that button exists only if it is added below for gems.
  // For items and gold the dialog can only be closed.
  SimpleDialogSetting setting("購入", {{0, "閉じる", ButtonType::Negative}}, Bound(*this, [this](int32_t id) {
                                if (id == 1)
                                  changeLineupAction_(VORN::ShopCategory::Normal, ShopSubCategory::Dia);
                              }));
  if (itemDatum.PurchaseContentType == ShopPurchaseContentType::Gem)
    setting.ButtonSettings.push_back({1, "ショップ"});
  DialogManager::Instance()->OpenDialog(
      setting, SimpleTextDialogContent::Create(ShortageText(itemDatum.PurchaseContentType)));
}

// Takes the row by value, since the coroutine runs on after the caller's reference has ended.
engine::Routine<> ShopContentBase::BuyCheck(ShopLineupItemDatum itemDatum) {
  if (co_await ShopSceneApi::PurchaseShop(itemDatum.ShopId, itemDatum.Id)) co_return Buy();
  // Somebody else may have bought the last one, or the offer is over.
  CompleteBuyCallback();
}

// The store answers through three handlers: payment completed, payment failed, and purchase
// refused. Only the first needs the page, the other two are static.
void ShopContentBase::ProductBuyCheck(const ShopLineupItemDatum& datum) {
  StorePurchase::Start(*this, datum, {[this] { OnCompletePurchase(); }, OnFailurePurchase, BuyFailure});
}

engine::Routine<> ShopContentBase::CompletePurchase() {
  // Awaited before Buy, so that the account is refreshed by the time the listeners of
  // CompleteBuyCallback run.
  co_await StorePurchase::RefreshAccount();
  Buy();
}

void ShopContentBase::OnFailurePurchase(PurchaseFailureReason reason) { StorePurchase::ShowFailure(reason); }

void ShopContentBase::BuyFailure(PurchaseTryResult result) { StorePurchase::ShowRefusal("情報", result); }

void ShopContentBase::Buy() {
  auto closed = Bound(*this, [this](Dialog&) {
    // Listeners are told when the player closes the report, not when the purchase succeeds, and
    // before the remaining dialogs close.
    CompleteBuyCallback();
    DialogManager::Instance()->AllClose();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("購入", {{0, "OK", ButtonType::Negative}}, nullptr, closed),
      SimpleTextDialogContent::Create("購入しました"));
}

}
