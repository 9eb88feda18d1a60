#pragma once

#include <optional>

#include "client/Frame/SceneInfo.h"
#include "core/Shared/Services/ShopService.h"

namespace Vorn {

ENUM(ShopSubCategory, None, Limited, Premium, Daily, Dia, Vip)

// A page of the shop.
struct ShopSelectLineup {
  VORN::ShopCategory Category = VORN::ShopCategory::Normal;
  ShopSubCategory SubCategory = ShopSubCategory::None;

  friend bool operator==(const ShopSelectLineup&, const ShopSelectLineup&) = default;
};

// What the shop opens with: the wares come from the server, the page from whoever sent the player there.
struct ShopBridgeDatum : BridgeDatumBase {
  using Lineups = base::List<VORN::Ref<VORN::ShopLinenupInfo>>;

  Lineups ShopLineupInfos = Lineups::Empty();
  // Without one the first page opens.
  std::optional<ShopSelectLineup> SelectLineup;

  void AddBridgeDatum(const BridgeDatumBase& bridge) override {
    if (auto* loaded = dynamic_cast<const ShopBridgeDatum*>(&bridge))
      ShopLineupInfos = loaded->ShopLineupInfos;
  }
};

}
