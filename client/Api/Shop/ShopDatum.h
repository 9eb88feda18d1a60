#pragma once

// What the shop screens show: a lineup is one page, an item one row that can be bought, an inner item one of
// the things that the row grants. ShopUtility::ConvertData makes them from the server's records.

#include <vector>

#include "base/Clock.h"
#include "core/Shared/Services/ShopService.h"

namespace Vorn {

struct ShopLineupInnerItemDatum {
  VORN::ShopRewardType ContentType = {};
  int64_t ContentId = 0;
  int64_t Amount = 0;

  bool operator==(const ShopLineupInnerItemDatum&) const = default;
};

struct ShopLineupItemDatum {
  ShopLineupItemDatum() = default;
  ShopLineupItemDatum(int64_t shopId, const VORN::ShopContentInfo& info);
  ShopLineupItemDatum(int64_t shopId, const VORN::ShopProductContentInfo& info);

  VORN::ShopContentType ContentType = VORN::ShopContentType::ShopContent;
  base::Text Name = "";
  int64_t Id = 0;
  VORN::ShopPurchaseLimitType LimitType = VORN::ShopPurchaseLimitType::All;
  int32_t LimitedCount = 0;
  base::Text BannerAsset = "", DetailBannerAsset = "", SkinBgAsset = "";
  std::vector<ShopLineupInnerItemDatum> InnerItems;
  bool IsHot = false, IsSoldOut = false;
  int32_t Order = 0;
  // In yen, for store products.
  int32_t Price = 0;
  // What pays for the other rows. A store product keeps Gem here.
  VORN::ShopPurchaseContentType PurchaseContentType = VORN::ShopPurchaseContentType::Gem;
  int64_t PurchaseContentId = 0;
  int32_t PurchaseContentQuantity = 0;
  // Rows of the table of store products.
  int64_t AppleProductId = 0, GoogleProdcutId = 0;
  base::DateTimeOffset StartAt = base::Clock::OffsetNow(), EndAt = StartAt;
  int32_t Stock = 0;
  // The lineup that holds the row.
  int64_t ShopId = 0;

  bool IsProduct() const { return ContentType == VORN::ShopContentType::ShopProductContent; }
  // The first thing of that kind that the row grants; null when there is none.
  const ShopLineupInnerItemDatum* Find(VORN::ShopRewardType type) const;
  std::vector<int64_t> SkinIds() const;
  bool operator==(const ShopLineupItemDatum&) const = default;
};

struct ShopDatum {
  ShopDatum() = default;
  // Without rows.
  explicit ShopDatum(const VORN::ShopLinenupInfo& info);

  int64_t Id = 0;
  VORN::ShopCategory Category = VORN::ShopCategory::Normal;
  base::Text Name = "ラインナップ";
  base::Text HeaderBgPath = "", HeaderBannerPath = "", HeaderCharacterPath = "", HeaderCharacterSpeech = "";
  std::vector<ShopLineupItemDatum> Items;
  base::DateTimeOffset StartAt = base::Clock::OffsetNow();
  base::DateTimeOffset EndAt{StartAt.Clock().AddMonths(1), StartAt.OffsetMinutes()};

  bool operator==(const ShopDatum&) const = default;
};

}
