/*
 * Fills the rows of a lineup list and reacts to taps on them. Each Setup first calls that of its
 * base class, which stores the row and shows its price and name, and then adds its own parts. The
 * stored copy is what later taps, the countdown and the skin dialog read, so a row must be set up
 * before it is used.
 */
#include "client/Common/Buying/ShopLineupItem.h"

#include "base/Format.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Buying/ShopPictures.h"
#include "client/Common/Buying/SkinDetail.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

using VORN::ShopPurchaseContentType;

void ShowInnerItems(const std::vector<engine::Handle<MultiIcon>>& slots, const ShopLineupItemDatum& row) {
  for (size_t i = 0; i < slots.size(); ++i) {
    slots[i]->Owner().SetActive(i < row.InnerItems.size());
    // Slots past the last item are already hidden and have no item to read. Items past the last
    // slot are not shown: four slots show the first four of six items.
    if (i >= row.InnerItems.size()) continue;
    auto& item = row.InnerItems[i];
    slots[i]->SetDatum(base::EnumName(item.ContentType), item.ContentId);
    slots[i]->SetQuantity(item.Amount);
    // A membership has no picture, and leaves no gap.
    slots[i]->Owner().SetActive(slots[i]->ShownIcon() != nullptr);
  }
}

void ShopBuyButton::SetPrice(const ShopLineupItemDatum& row) {
  // A store product is priced in money and has no icon. With a price of 1200 it reads "¥1,200",
  // while a row that costs 1200 gold reads "1,200" beside the coin.
  auto icon = row.IsProduct() ? nullptr : IconOf(row);
  purchaseItemImage->Owner().SetActive(icon != nullptr);
  purchaseItemImage->SetSprite(icon);
  priceText->SetText(row.IsProduct() ? base::Format("¥{0:N0}", row.Price)
                                     : base::Format("{0:N0}", row.PurchaseContentQuantity));
}

std::shared_ptr<engine::Sprite> ShopBuyButton::IconOf(const ShopLineupItemDatum& row) const {
  if (row.PurchaseContentType == ShopPurchaseContentType::Gold) return coinImage;
  if (row.PurchaseContentType == ShopPurchaseContentType::Gem) return diaItemImage;
  auto* item = MasterDataCollection::FindItem(row.PurchaseContentId);
  // For an unknown item the result is null, and SetPrice then hides the image.
  return item ? ResourcesLoader::LoadItemIcon(item->imageId) : nullptr;
}

void ShopLineupItemBase::OnClick() {
  // IsEnable is virtual: ShopLineupItem answers false for a sold-out row, so a tap there does
  // nothing.
  if (IsEnable()) onClickEvent_(datum_);
}

void ShopLineupItemBase::Setup(const ShopLineupItemDatum& row) {
  datum_ = row;
  shopBuyButton->SetPrice(row);
  if (nameText) nameText->SetText(row.Name);
}

void ShopLineupSkinItem::Setup(const ShopLineupItemDatum& row) {
  ShopLineupItemBase::Setup(row);
  ShowPicture(*lineupItemImage, ResourcesLoader::LoadShopThumbnail(row.BannerAsset));
}

void ShopLineupItem::Setup(const ShopLineupItemDatum& row) {
  // Must come first, because ShowTerm below reads the end of the sale from the stored row.
  ShopLineupItemBase::Setup(row);
  ShowPicture(*lineupItemImage, ResourcesLoader::LoadShopThumbnail(row.BannerAsset));
  limitedObject->SetActive(row.LimitType != VORN::ShopPurchaseLimitType::Nolimit);
  limitedText->SetText(ShopUtility::GetLimitTypeText(row));
  // Shown at once here, and again by OnFrame on each frame, so that the time left counts down.
  ShowTerm();
  // This mark is switched off for every row, whatever the datum holds.
  recommendObject->SetActive(false);
  hotIconImage->SetActive(row.IsHot);
  soldOutImageObject->SetActive(row.IsSoldOut);
}

void ShopLineupItem::ShowTerm() {
  termText->SetText("残り" + ShopUtility::GetRemainingTimeText(datum_.EndAt - ServerClock::Now()));
}

void ShopLineupItemS::Setup(const ShopLineupItemDatum& row) {
  ShopLineupItem::Setup(row);
  skinDetailButton->Owner().SetActive(!row.DetailBannerAsset.empty());
  lineupInnerItemUpperGroup->SetActive(!row.InnerItems.empty());
  // The upper group takes three icons, so three items leave the bottom group hidden and a fourth
  // shows it.
  lineupInnerItemBottomGroup->SetActive(row.InnerItems.size() > 3);
  ShowInnerItems(lineupInnerItems, row);
}

void ShopLineupItemS::OpenSkinDialog() {
  // A row that grants nothing opens no dialog, even if it has a detail banner.
  if (datum_.InnerItems.empty()) return;
  SkinDetailDialogSetting setting;
  setting.Name = datum_.Name;
  setting.BannerAsset = datum_.DetailBannerAsset;
  // Without a skin among the rewards, setting.Skin keeps its default, and the dialog still gets
  // the name and the banner.
  if (auto* skin = datum_.Find(VORN::ShopRewardType::Skin))
    setting.Skin = MasterDataCollection::FindSkin(skin->ContentId);
  DialogManager::Instance()->OpenDialog(setting);
}

}
