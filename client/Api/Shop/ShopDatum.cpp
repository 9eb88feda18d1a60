/*
 * Copies the server's shop records into the rows that the screens show. Each item constructor sets
 * what only its own kind of record has, and leaves the rest to CopyCommon, so a field that both
 * kinds share is added in one place.
 */
#include "client/Api/Shop/ShopDatum.h"

#include <algorithm>

namespace Vorn {

namespace {

// What both kinds of content records have.
template <class Info> void CopyCommon(ShopLineupItemDatum& row, int64_t shopId, const Info& info) {
  row.ShopId = shopId;
  row.Id = info.Id;
  row.Name = info.Name;
  row.BannerAsset = info.BannerAsset;
  row.DetailBannerAsset = info.DetailBannerAsset;
  row.IsHot = info.IsHot;
  row.IsSoldOut = info.IsSoldOut;
  row.Order = info.Order;
  row.StartAt = info.StartAt;
  row.EndAt = info.EndAt;
  row.Stock = info.Stock;
  row.LimitType = info.PurchaseLimitType;
  row.LimitedCount = info.PurchaseLimit;
  row.Price = info.OriginalPrice;
  for (auto& reward : info.RewardList) {
    // Null entries are skipped, so InnerItems can be shorter than the server's list; the order
    // stays.
    if (reward)
      row.InnerItems.push_back({reward->ShopRewardType, reward->ContentId, reward->ContentQuantity});
  }
}

}

ShopLineupItemDatum::ShopLineupItemDatum(int64_t shopId, const VORN::ShopContentInfo& info)
    : SkinBgAsset(info.SkinBgAsset), PurchaseContentType(info.PurchaseContentType),
      PurchaseContentId(info.PurchaseContentId), PurchaseContentQuantity(info.PurchaseContentQuantity) {
  CopyCommon(*this, shopId, info);
}

// Setting ContentType is what makes IsProduct true; the other constructor relies on the default.
// The PurchaseContent fields keep their defaults here.
ShopLineupItemDatum::ShopLineupItemDatum(int64_t shopId, const VORN::ShopProductContentInfo& info)
    : ContentType(VORN::ShopContentType::ShopProductContent), AppleProductId(info.AppleProductId),
      GoogleProdcutId(info.GoogleProdcutId) {
  CopyCommon(*this, shopId, info);
}

const ShopLineupInnerItemDatum* ShopLineupItemDatum::Find(VORN::ShopRewardType type) const {
  auto found = std::ranges::find(InnerItems, type, &ShopLineupInnerItemDatum::ContentType);
  // Points into InnerItems, so it is valid only while the row lives and that list is unchanged.
  return found == InnerItems.end() ? nullptr : &*found;
}

// Takes every skin, where Find stops at the first: skin 7, another item and skin 9 give 7, 9.
// Repeated ids are kept.
std::vector<int64_t> ShopLineupItemDatum::SkinIds() const {
  std::vector<int64_t> ids;
  for (auto& item : InnerItems) {
    if (item.ContentType == VORN::ShopRewardType::Skin) ids.push_back(item.ContentId);
  }
  return ids;
}

ShopDatum::ShopDatum(const VORN::ShopLinenupInfo& info)
    : Id(info.Id), Category(info.ShopCategory), Name(info.Name), HeaderBgPath(info.HeaderBgAsset),
      HeaderBannerPath(info.BannerAsset), HeaderCharacterPath(info.HeaderCharacterAsset),
      HeaderCharacterSpeech(info.HeaderCharacterSpeech), StartAt(info.StartAt), EndAt(info.EndAt) {}

}
