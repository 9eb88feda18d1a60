/*
 * Fills the poster of a single skin and the list of skins in a set. Both take the skin as a
 * pointer that may be null, and then leave out what depends on it.
 */
#include "client/Common/Buying/SkinDetail.h"

#include "base/Format.h"
#include "client/Common/Buying/ShopPictures.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

SkinDetailDialog& SkinDetailDialog::Create() { return Instantiate<SkinDetailDialog>(Path); }

void SkinDetailDialog::SetUp(const base::Text& name, const base::Text& imageAsset,
                             const SkinObzekt::Obzekt* skin) {
  // By the table's category, from 1.
  constexpr const char* kinds[] = {"DRESS", "EYE", "MOUTH", "HEAD", "WAIST", "WEAPON"};
  ShowPicture(*productImage, ResourcesLoader::LoadShopDetailBanner(imageAsset));
  productName->SetText(name);
  if (!skin) return productTitle->SetText("");
  // Category 1 gives index 0, DRESS; 7 gives 6, past the table, so SET. Category 0 wraps to a huge
  // index and also reads SET.
  auto index = size_t(skin->skinCategory - 1);
  productTitle->SetText(base::Format("<b>{0} SKIN</b>", index < std::size(kinds) ? kinds[index] : "SET"));
}

void SkinDetailItem::Setup(const SkinObzekt::Obzekt* skin) {
  if (!skin) return;
  icon->SetDatum("Skin", skin->id);
  categoryText->SetText(SkinUtility::GetSkinListCategoryName(SkinUtility::GetSkinCategory(*skin)));
  nameText->SetText(skin->name);
}

// Adds an item for each id and removes none, so a second call would list its skins below the
// first.
void SkinDetailDialogContent::Setup(const ShopLineupItemDatum& row) {
  nameText->SetText(row.Name);
  for (int64_t id : row.SkinIds())
    Instantiate<SkinDetailItem>(skinDetailItem, content.Get()).Setup(MasterDataCollection::FindSkin(id));
}

}
