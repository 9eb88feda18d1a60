#pragma once

// The shops. A lineup is one page of a shop; what lies on it is paid either with what the player has
// (ShopContentInfo) or with money through the device's store (ShopProductContentInfo), and the latter counts
// against a monthly limit that depends on the player's age. Prices in money are yen.

#include "core/Shared/Service.h"
#include "core/Shared/Services/ItemInfo.h"

namespace VORN {

ENUM(ShopType, General, Circle, Profile)
ENUM(ShopCategory, Normal, Skin, SetSkin, Gacha, Vip)
ENUM(ShopPurchaseContentType, Item, Gem, Gold)
// The last four are shared by the whole circle.
ENUM(ShopPurchaseLimitType, Nolimit, Daily, Weekly, Monthly, All, DailyWithinCircle, WeeklyWithinCircle,
     MonthlyWithinCircle, AllWithinCircle)
ENUM(ShopRewardType, Item, Skin, CharacterCard, TacticsCard, Gem, Gold, GachaGem, VIP, ShareGacha)
ENUM(AgeType, Undefined, Over16, Over18, Over20)
// Tells the two kinds of contents apart on screen; never sent.
ENUM(ShopContentType, ShopContent, ShopProductContent)

struct ShopRewardInfo {
  ::VORN::ShopRewardType ShopRewardType = {};
  int64_t ContentId = 0;
  int32_t ContentQuantity = 0;
  FIELDS(ShopRewardType, ContentId, ContentQuantity)
};

struct ShopContentInfo {
  int64_t Id = 0;
  Text Name;
  Text Description;
  int32_t Order = 0;
  bool IsHot = false;
  Text BannerAsset;
  Text SkinBgAsset;
  ShopPurchaseLimitType PurchaseLimitType = {};
  int32_t PurchaseLimit = 0;
  int32_t OriginalPrice = 0;
  // What one purchase takes.
  ShopPurchaseContentType PurchaseContentType = {};
  int64_t PurchaseContentId = 0;
  int32_t PurchaseContentQuantity = 0;
  List<Ref<ShopRewardInfo>> RewardList;
  bool IsSoldOut = false;
  DateTimeOffset StartAt;
  DateTimeOffset EndAt;
  // Purchases left under the limit.
  int32_t Stock = 0;
  Text DetailBannerAsset;
  FIELDS(Id, Name, Description, Order, IsHot, BannerAsset, SkinBgAsset, PurchaseLimitType, PurchaseLimit,
         OriginalPrice, PurchaseContentType, PurchaseContentId, PurchaseContentQuantity, RewardList,
         IsSoldOut, StartAt, EndAt, Stock, DetailBannerAsset)
};

struct ShopProductContentInfo {
  int64_t Id = 0;
  Text Name;
  Text Description;
  int32_t Order = 0;
  bool IsHot = false;
  Text BannerAsset;
  ShopPurchaseLimitType PurchaseLimitType = {};
  int32_t PurchaseLimit = 0;
  int32_t OriginalPrice = 0;
  // PlatformProductInfo::Id in either store.
  int64_t AppleProductId = 0;
  int64_t GoogleProdcutId = 0;
  List<Ref<ShopRewardInfo>> RewardList;
  bool IsSoldOut = false;
  DateTimeOffset StartAt;
  DateTimeOffset EndAt;
  int32_t Stock = 0;
  Text DetailBannerAsset;
  FIELDS(Id, Name, Description, Order, IsHot, BannerAsset, PurchaseLimitType, PurchaseLimit, OriginalPrice,
         AppleProductId, GoogleProdcutId, RewardList, IsSoldOut, StartAt, EndAt, Stock, DetailBannerAsset)
};

struct ShopLinenupInfo {
  int64_t Id = 0;
  Text Name;
  ::VORN::ShopType ShopType = {};
  ::VORN::ShopCategory ShopCategory = {};
  Text Label;
  Text HeaderBgAsset;
  Text BannerAsset;
  Text HeaderCharacterAsset;
  Text HeaderCharacterSpeech;
  List<Ref<ShopContentInfo>> Contents;
  List<Ref<ShopProductContentInfo>> ProductContents;
  DateTimeOffset StartAt;
  DateTimeOffset EndAt;
  FIELDS(Id, Name, ShopType, ShopCategory, Label, HeaderBgAsset, BannerAsset, HeaderCharacterAsset,
         HeaderCharacterSpeech, Contents, ProductContents, StartAt, _, EndAt)
};

// The stacks and skins that the purchase changed, as they are now.
struct ShopPurchaseResultInfo {
  List<Ref<UserItemInfo>> Items;
  List<Ref<UserSkinInfo>> Skins;
  Ref<::VORN::GemInfo> GemInfo;
  List<int64_t> ReleasedScenarioIds;
  FIELDS(Items, Skins, GemInfo, ReleasedScenarioIds)
};

struct BillingLimitationInfo {
  // "202405": the age holds for that month and is asked again in the next.
  Text AvaiableMonth;
  ::VORN::AgeType AgeType = {};
  int32_t BillingSummary = 0;
  // 0 or less for none.
  int32_t Limit = 0;
  FIELDS(AvaiableMonth, AgeType, BillingSummary, Limit)
};

struct PlatformProductInfo {
  int64_t Id = 0;
  // "Google" or "Apple".
  Text Platform;
  // The store's own name for it.
  Text ProductId;
  Text Name;
  Text Description;
  int32_t Price = 0;
  int32_t PaidPoint = 0;
  int32_t FreePoint = 0;
  FIELDS(Id, Platform, ProductId, Name, Description, Price, PaidPoint, FreePoint)
};

// `shopId` is a lineup's id, `linenupId` that of a content on it. A purchase with money is announced here
// first; its receipt goes to the billing service.
CONTRACT(IShopService, ShopServiceClient,
  (ListShopLinenupAsync, Plain, List<Ref<ShopLinenupInfo>>(ShopType type)),
  (ListCircleShopLinenupAsync, Plain, List<Ref<ShopLinenupInfo>>(int64_t circleId)),
  (PurchaseShopAsync, Goods, Ref<ShopPurchaseResultInfo>(int64_t shopId, int64_t linenupId)),
  (PurchaseCircleShopAsync, Goods,
   Ref<ShopPurchaseResultInfo>(int64_t shopId, int64_t linenupId, int64_t circleId)),
  (PreparePurchaseAsync, Plain, void(int64_t productLineupId, std::optional<int64_t> circleId)),
  (CancelPurchaseAsync, Plain, void()),
  (GetBillingLimitationAsync, Plain, Ref<BillingLimitationInfo>()),
  (SetBillingLimitationAsync, Plain, Ref<BillingLimitationInfo>(AgeType ageType)),
  (ListPlatformProductAsync, Plain, List<Ref<PlatformProductInfo>>()))

}
