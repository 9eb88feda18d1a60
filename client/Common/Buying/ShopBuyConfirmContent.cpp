/*
 * Fills the body of the purchase confirmation from one lineup row. The base part sets the name,
 * the granted icons and the limit, and the fuller body then adds the picture, membership end, sale
 * end, stock and payment. Whether the row is a store product or is paid for inside the game
 * decides the picture's size, the footer and the wording of the question. The body only informs:
 * the purchase itself and the check of the balance belong to ShopContentBase.
 */
#include "client/Common/Buying/ShopBuyConfirmContent.h"

#include "base/Format.h"
#include "base/Utf.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Buying/ShopLineupItem.h"
#include "client/Common/Buying/ShopPictures.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Legal/LawDialog.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

using base::Format;
using VORN::ShopPurchaseContentType;

namespace {

constexpr base::TimeSpan VipTerm = base::TimeSpan::FromDays(30);
// A longer name gets a line of its own in the question.
constexpr size_t MaxInlineNameLength = 5;

// A running membership is extended.
base::DateTimeOffset VipEnd() {
  auto now = ServerClock::Now();
  auto& limit = Account::headerInfo->UserInfo->VipLimit;
  // The term starts at the later of now and the current end, and a missing end counts as now. On
  // 10 May, an end of 15 May becomes 14 June, while an end of 1 May gives 9 June. The result is
  // put in Japanese time for display.
  return base::InJapan(std::max(now, limit.value_or(now)).ToUtc() + VipTerm);
}

std::string PaymentName(const ShopLineupItemDatum& row) {
  if (row.PurchaseContentType == ShopPurchaseContentType::Gem) return "煌貨";
  if (row.PurchaseContentType == ShopPurchaseContentType::Gold) return "コイン";
  auto* item = MasterDataCollection::FindItem(row.PurchaseContentId);
  // An item that the master data does not know gets an empty name.
  return item ? item->name : "";
}

}

void ShopBuyConfirmContentBase::Setup(const ShopLineupItemDatum& itemDatum, const ShopDatum&) {
  shopName->SetText(itemDatum.Name);
  ShowInnerItems(icons, itemDatum);
  // A LimitedCount of 0 means that the row has no limit.
  optionText->Owner().SetActive(itemDatum.LimitedCount > 0);
  optionText->SetText(ShopUtility::GetLimitTypeText(itemDatum));
}

void ShopBuyLineupItemConfirmContent::Setup(const ShopLineupItemDatum& itemDatum, const ShopDatum& datum) {
  ToolTipCanvasManager::ChangePrefab("Prefab/Common/ShopToolTipCanvas");
  ShopBuyConfirmContentBase::Setup(itemDatum, datum);
  // Must be set before GetImageSize, SetShopDisplay and the payment part below, which all read it.
  isShopContent_ = !itemDatum.IsProduct();
  bool isLimited = itemDatum.LimitedCount > 0;
  // This adds listeners and removes none, so Setup is meant to run once for each body.
  ListenToButtons(itemDatum.LimitedCount);
  for (auto& icon : icons) icon->EnableTooltip();

  auto& frame = *shopImage->Owner().Parent();
  // A skin set shows no picture here, so its thumbnail is not loaded either.
  frame.SetActive(datum.Category != VORN::ShopCategory::SetSkin);
  if (frame.ActiveSelf()) {
    ShowPicture(*shopImage, ResourcesLoader::LoadShopThumbnail(itemDatum.BannerAsset));
    shopImage->Owner().SetSize(GetImageSize());
  }
  itemListObject->SetActive(!itemDatum.InnerItems.empty());
  // The children of the upper group tell how many icons fit there. With three of them, a fourth
  // item brings up the bottom group.
  bottomObject->SetActive(itemDatum.InnerItems.size() > upperObject->Children().size());

  bool grantsVip = itemDatum.Find(VORN::ShopRewardType::VIP) != nullptr;
  // Also set here because SetShopDisplay leaves this object alone when it hides the footer.
  vipLimitObject->SetActive(grantsVip);
  if (grantsVip) vipLimitText->SetText(Format("購入後VIP終了日時 : {0:yyyy/MM/dd HH:mm}", VipEnd()));
  SetShopDisplay(grantsVip ? EShopDisplayType::VIP : EShopDisplayType::None, isLimited);
  bool isEndNear = ShopUtility::IsEndNear(itemDatum.EndAt - ServerClock::Now());
  shopLimitTime->SetText(isEndNear ? Format("{0:yyyy/MM/dd HH:mm} まで", itemDatum.EndAt) : "");
  if (isLimited) {
    remainLabel->SetLabel(std::to_string(itemDatum.Stock));
    // A confirmation is for one purchase, so a stock of 5 is shown as going to 4.
    remainLabel->SetValue(std::to_string(itemDatum.Stock - 1));
  } else {
    // The base has just hidden this label for a row without limit. It comes back with a dash.
    optionText->Owner().SetActive(true);
    optionText->SetText("-");
  }

  resourceIcon->Owner().SetActive(isShopContent_);
  useLabel->Owner().SetActive(isShopContent_);
  // Rows paid for inside the game end here with their own question. Only store products reach the
  // price in money below.
  if (isShopContent_) return ShowPayment(itemDatum);
  buyText->SetText(Format("\\{0}で、購入しますか？", itemDatum.Price));
}

void ShopBuyLineupItemConfirmContent::ShowPayment(const ShopLineupItemDatum& itemDatum) {
  bool isItem = itemDatum.PurchaseContentType == ShopPurchaseContentType::Item;
  auto name = PaymentName(itemDatum);
  int64_t price = itemDatum.PurchaseContentQuantity, balance = ShopUtility::GetBalance(itemDatum);
  resourceText->SetText(isItem ? name : name + "使用数");
  // Only an item needs its id to find the icon. For gems and gold the type is enough, and the id
  // is 0.
  resourceIcon->SetDatum(base::EnumName(itemDatum.PurchaseContentType),
                         isItem ? itemDatum.PurchaseContentId : 0);
  useLabel->SetLabel(std::to_string(balance));
  useLabel->SetValue(std::to_string(balance > 0 ? balance - price : balance));
  // The length is counted in UTF-16 units, not bytes: コイン counts as 3 and stays on the line,
  // though it takes 9 bytes in UTF-8. A name of 6 units gets the break.
  if (base::Utf16Length(name) > MaxInlineNameLength) name += "\n";
  // A shortage changes only this text. What stops the purchase is BuyQuantityCheck in
  // ShopContentBase, after the tap.
  buyText->SetText(balance < price ? name + "が不足しています。"
                                   : Format("{0}を{1}個使用して\n購入しますか？", name, price));
}

void ShopBuyLineupItemConfirmContent::SetShopDisplay(EShopDisplayType type, bool isLimited) {
  // An unlimited store product has nothing to show in the footer. It is hidden, and the objects
  // below keep their state.
  footerObject->SetActive(isShopContent_ || isLimited);
  if (!footerObject->ActiveSelf()) return;
  // Exactly one of these three is shown. Setup passes only VIP or None, so the stepper stays
  // hidden.
  selectItemQuantityObject->SetActive(type == EShopDisplayType::Select);
  vipLimitObject->SetActive(type == EShopDisplayType::VIP);
  blankObject->SetActive(type == EShopDisplayType::None);
  remainLabel->Owner().SetActive(isLimited);
}

void ShopBuyLineupItemConfirmContent::ListenToButtons(int32_t limitedCount) {
  lawButton->clicked.Add(LawDialog::CreateSpecifiedCommercialTransactionDialog);
  // The stepper's listeners capture this and are therefore registered with Life(). The one for the
  // law dialog captures nothing.
  addItemButton->clicked.Add(Life(), [this, limitedCount] {
    ++currentItemQuantity_;
    // With a limit of 3, a tap at 3 gives 4 and is brought back to 3. A limit of 0 sets no upper
    // bound.
    if (limitedCount > 0) currentItemQuantity_ = std::min(currentItemQuantity_, limitedCount);
    SetValue(currentItemQuantity_);
  });
  subItemButton->clicked.Add(Life(), [this] {
    currentItemQuantity_ = std::max(currentItemQuantity_ - 1, 0);
    SetValue(currentItemQuantity_);
  });
}

}
