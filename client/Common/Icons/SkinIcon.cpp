/*
 * Fills skin icons from either a player's SkinInfo or a table row. The SkinInfo overload of
 * SetDatum finds the row, sets the mark for skins that aren't owned and hands over to the row
 * overload, which loads the pictures and stores the click action. InfoSkinIcon adds the name and,
 * from PriceOf, the price.
 */
#include "client/Common/Icons/SkinIcon.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/Icons/ContentUtility.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

std::string PriceOf(const ShopLineupItemDatum& offer) {
  // Products are priced in yen, shop content in an amount of some other content, whose name
  // follows the number.
  if (offer.ContentType == VORN::ShopContentType::ShopProductContent)
    return base::Format("¥{0:N0}", offer.Price);
  if (offer.ContentType != VORN::ShopContentType::ShopContent) return "";
  return base::Format("{0:N0}", offer.PurchaseContentQuantity) +
         ContentUtility::GetContentName(base::EnumName(offer.PurchaseContentType), offer.PurchaseContentId);
}

}

void SkinIcon::OnClick() {
  // The copy keeps the closure alive if the callback fills this icon anew, which would replace
  // action_ during its own call.
  if (auto action = action_) action();
}

void SkinIcon::SetDatum(const VORN::SkinInfo& info, const base::Text& subText, InfoCallback callback) {
  auto* row = MasterDataCollection::FindSkin(info.SkinId);
  // With an unknown id the icon keeps what it showed before, click action included.
  if (!row) return base::Log::Warn(base::Format("Not found SkinId => {0}", info.SkinId));
  info_ = info;
  if (notOwnedImage) notOwnedImage->SetActive(info.Status == VORN::SkinStatus::NotOwned);
  SetDatum(row, subText, info.Status == VORN::SkinStatus::ComingSoon,
           [info, callback = std::move(callback)](const SkinRow*) {
             // Wrapped so that the caller gets back its SkinInfo, where the row overload would
             // pass the row.
             if (callback) callback(info);
           });
}

void SkinIcon::SetDatum(const SkinRow* row, const base::Text& subText, bool isLock, SkinCallback callback) {
  if (!row) return;
  if (charaIconObject) {
    // A characterId below 1 means that no character's face belongs to the skin; the face is hidden
    // then, as it is when loading gives null.
    auto face = row->characterId < 1 ? nullptr : ResourcesLoader::LoadCardIcon(row->charaImageId);
    charaIconObject->SetActive(face != nullptr);
    charaIconImage->SetSprite(std::move(face));
  }
  SetImage(ResourcesLoader::LoadSkinIcon(row->imageId));
  if (lockImage) lockImage->SetActive(isLock);
  SetSubtext(subText);
  action_ = [row, callback = std::move(callback)] {
    if (callback) callback(row);
  };
}

void InfoSkinIcon::SetInfo(const CharacterCardSkinDatum& datum) {
  bool isOwned = datum.SkinInfo.Status == VORN::SkinStatus::Owned;
  ownedText->Owner().SetActive(isOwned);
  notOwnedText->Owner().SetActive(!isOwned);
  auto name = SkinUtility::GetSkinName(datum.SkinInfo);
  if (isOwned) return ownedText->SetText(name);
  notOwnedText->SetText(name + "\n" + PriceOf(datum.ShopLineupItemDatum));
}

}
