#pragma once

#include "client/Api/Shop/ShopDatum.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

// One entry of a list of skins. The offer counts only for a skin that is on sale.
struct CharacterCardSkinDatum {
  VORN::SkinInfo SkinInfo;
  Vorn::ShopLineupItemDatum ShopLineupItemDatum;
};

}
