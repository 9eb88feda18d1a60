/*
 * Turns skins, owned or on sale, into entries for one card's list. Both conversions keep the order
 * of their input and pass each skin through the same test, so the two lists agree on which weapons
 * suit the card.
 */
#include "client/Api/Cards/CharacterCardSkinDatum.h"

#include "base/Format.h"
#include "base/Log.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

// Only weapons are tested. When the card has no row in the tables its weapon type is unknown, and
// no weapon fits.
static bool Fits(const VORN::SkinInfo& skin, const VORN::UserCardInfo& card) {
  if (SkinUtility::GetSkinCategory(skin) != SkinCategory::Weapon) return true;
  auto* row = MasterDataCollection::FindCharacterCard(card.CharacterCardId);
  return row && SkinUtility::GetWeaponCategory(skin) == SkinUtility::GetWeaponCategory(row->weaponType);
}

SkinEntries CharacterCardSkinDatum::ConvertOwned(const std::vector<VORN::SkinInfo>& skins,
                                                 const VORN::UserCardInfo& userCard) {
  SkinEntries entries;
  for (auto& skin : skins) {
    if (Fits(skin, userCard)) entries.push_back({skin});
  }
  return entries;
}

SkinEntries CharacterCardSkinDatum::ConvertShopSkinList(const std::vector<Vorn::ShopLineupItemDatum>& items,
                                                        VORN::SkinStatus status,
                                                        const VORN::UserCardInfo& userCard) {
  SkinEntries entries;
  for (auto& item : items) {
    // Without an inner item there is no skin to sell, and front() needs at least one.
    if (item.InnerItems.empty()) continue;
    VORN::SkinInfo skin{item.InnerItems.front().ContentId, status};
    // An unknown skin is logged and left out, and the rest of the shop still shows.
    if (!MasterDataCollection::FindSkin(skin.SkinId)) {
      base::Log::Error(base::Format("Not found SkinId => {0}", skin.SkinId));
    } else if (Fits(skin, userCard)) {
      entries.push_back({skin, item});
    }
  }
  return entries;
}

}
