/*
 * Converts lineups into rows for the screens and picks the texts and values that go with them.
 * ConvertData builds the data, and the other functions each work out one detail from a name, a
 * row, a time span or an index. They keep no state of their own; GetBalance alone reads the
 * player's caches.
 */
#include "client/Api/Shop/ShopUtility.h"

#include "base/Format.h"
#include "client/Api/Boxes/ItemBoxApi.h"
#include "core/State/Account.h"

namespace Vorn {

using namespace VORN;

namespace {

// The first word that a name contains decides.
constexpr std::pair<ShopSubCategory, const char*> SubCategoryNames[] = {
    {ShopSubCategory::Limited, "期間限定"}, {ShopSubCategory::Premium, "プレミアム"},
    {ShopSubCategory::Daily, "デイリー"},   {ShopSubCategory::Dia, "煌貨"},
    {ShopSubCategory::Vip, "VIP"},
};

const char* LimitFormat(ShopPurchaseLimitType type) {
  using enum ShopPurchaseLimitType;
  switch (type) {
  case Daily: return "毎日限定{0}個";
  case Weekly: return "毎週限定{0}個";
  case Monthly: return "毎月限定{0}個";
  case All: return "限定{0}個";
  case DailyWithinCircle: return "サークルで先着毎日{0}個";
  case WeeklyWithinCircle: return "サークルで先着毎週{0}個";
  case MonthlyWithinCircle: return "サークルで先着毎月{0}個";
  case AllWithinCircle: return "サークルで先着{0}個";
  default: return "{0}回限定購入";
  }
}

}

// Null lineups, contents and products are skipped, while a lineup left without rows still appears.
// Each row is given the ID of its lineup along with its own data.
std::vector<ShopDatum> ShopUtility::ConvertData(const ShopBridgeDatum::Lineups& infos, ShopType shop) {
  std::vector<ShopDatum> data;
  for (auto& info : infos) {
    if (!info) continue;
    // The reference holds until the next lineup is appended, which may move the vector's elements.
    auto& rows = data.emplace_back(*info).Items;
    for (auto& content : info->Contents) {
      if (content) rows.emplace_back(info->Id, *content);
    }
    if (shop == ShopType::Circle) continue;
    for (auto& product : info->ProductContents) {
      if (product) rows.emplace_back(info->Id, *product);
    }
  }
  return data;
}

ShopSubCategory ShopUtility::GetSubCategory(std::string_view shopName) {
  for (auto [subCategory, name] : SubCategoryNames) {
    // The order of the table counts, not the place in the name: "デイリープレミアム" gives Premium, because
    // that entry is tried before Daily.
    if (shopName.find(name) != shopName.npos) return subCategory;
  }
  return ShopSubCategory::None;
}

base::Text ShopUtility::GetSubCategoryName(const base::Text& shopName) {
  auto wanted = GetSubCategory(shopName);
  // None has no entry in the table, so a name without any of the words falls through and is
  // returned whole.
  for (auto [subCategory, name] : SubCategoryNames) {
    if (subCategory == wanted) return name;
  }
  return shopName;
}

base::Text ShopUtility::GetCategoryName(ShopCategory category) {
  switch (category) {
  case ShopCategory::Skin:
  case ShopCategory::SetSkin: return "スキン";
  case ShopCategory::Gacha: return "ガチャ";
  case ShopCategory::Vip: return "VIP";
  default: return "ショップ";
  }
}

base::Text ShopUtility::GetLimitTypeText(const ShopLineupItemDatum& datum) {
  // The format comes from the type and the number from the row: Weekly with a count of 3 gives
  // "毎週限定3個".
  return base::Format(LimitFormat(datum.LimitType), datum.LimitedCount);
}

base::Text ShopUtility::GetRemainingTimeText(base::TimeSpan span) {
  // Exactly 365 days still counts as near and is written out in days.
  if (!IsEndNear(span)) return "1年以上";
  if (span.Days() > 0) return base::Format("{0}日{1}時間{2}分", span.Days(), span.Hours(), span.Minutes());
  if (span.Hours() > 0) return base::Format("{0}時間{1}分", span.Hours(), span.Minutes());
  // Less than a minute is left as "0分". Zero and negative spans get past every test and end at the
  // dashes.
  if (span.ticks > 0) return base::Format("{0}分", span.Minutes());
  return "--日--時間--分";
}

AgeType ShopUtility::GetAgeType(int32_t index) {
  constexpr AgeType types[] = {AgeType::Over16, AgeType::Over18, AgeType::Over20};
  // The cast turns a negative index into a huge number, so one comparison covers both ends: -1 and
  // 3 both give Undefined, while 1 gives Over18.
  return size_t(index) < std::size(types) ? types[index] : AgeType::Undefined;
}

int64_t ShopUtility::GetBalance(const ShopLineupItemDatum& datum) {
  switch (datum.PurchaseContentType) {
  case ShopPurchaseContentType::Item: return ItemBoxApi::CachedItemQuantity(datum.PurchaseContentId);
  // Gems and gold are read through the cached header, which must have been fetched before.
  case ShopPurchaseContentType::Gem: return Account::headerInfo->GemInfo->BalancePoint;
  case ShopPurchaseContentType::Gold: return Account::headerInfo->UserInfo->UserPropertyInfo->Gold;
  }
  return 0;
}

}
