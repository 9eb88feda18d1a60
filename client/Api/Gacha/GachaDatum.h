#pragma once

// A gacha as the screens show it.

#include "core/Shared/Services/GachaService.h"

namespace Vorn {

struct ShopLineupItemDatum;

// One way to draw: so many times, paid like this.
struct GachaDrawDatum {
  // Its `Count` is the price of one draw.
  VORN::Ref<VORN::GachaResourceInfo> Resource;
  int32_t Count = 0;

  int64_t Price() const { return Resource->Count * Count; }
};

struct GachaDatum {
  // The tutorial's gacha, which nobody else sees.
  static constexpr int64_t TutorialId = 1;

  int64_t Id = 0;
  std::vector<VORN::Ref<GachaDrawDatum>> DrawData;
  base::Text HomeBannerAsset = "", GachaBannerAsset = "", GachaBgAsset = "";
  // Start and end.
  base::List<base::DateTimeOffset> Term;
  // Its character stands on the gacha's page.
  int64_t SkinId = 0;
  // Only for a gacha that the circle shop sells.
  VORN::Ref<ShopLineupItemDatum> ShopItemData;
};

}
