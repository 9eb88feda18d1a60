#pragma once

#include "client/Api/Shop/ShopDatum.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

// One entry of a list of skins. The offer counts only for a skin that is on sale.
struct CharacterCardSkinDatum {
  VORN::SkinInfo SkinInfo;
  Vorn::ShopLineupItemDatum ShopLineupItemDatum;

  // Both leave out weapons of another kind than the card's.
  static std::vector<CharacterCardSkinDatum> ConvertOwned(const std::vector<VORN::SkinInfo>& skins,
                                                          const VORN::UserCardInfo& userCard);
  // Each item sells the skin that is its first inner item.
  static std::vector<CharacterCardSkinDatum>
  ConvertShopSkinList(const std::vector<Vorn::ShopLineupItemDatum>& items, VORN::SkinStatus status,
                      const VORN::UserCardInfo& userCard);
};

using SkinEntries = std::vector<CharacterCardSkinDatum>;

}
