#pragma once

// Gachas: the offers and how a draw is paid, what was drawn, the published rates, and the two exchanges that
// make up for bad luck. One counts the draws of a gacha (マイレージ), the other collects points over all of
// them (ガチャPt).

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

ENUM(GachaRewardType, CharacterCard, TacticsCard)

// In an offer, one way of paying and the price of a single draw; in a request, what the whole draw costs.
struct GachaResourceInfo {
  // "Item", "GachaGem" (蒼環石) or "Gem" (煌貨).
  Text Type;
  // For an item, its id in the tables.
  int64_t Id = 0;
  int64_t Count = 0;
  int32_t Order = 0;
  FIELDS(Type, Id, Count, Order)
};

struct GachaInfo {
  int64_t Id = 0;
  Text Name;
  GachaRewardType RewardType = {};
  // The second is the end of the offer.
  List<DateTimeOffset> Term;
  Text HomeBannerAsset;
  Text GachaBannerAsset;
  Text GachaBgAsset;
  List<Ref<GachaResourceInfo>> Resources;
  bool Displays1Button = false;
  bool Displays10Button = false;
  // Its character stands on the gacha's page.
  int64_t SkinId = 0;
  Text CircleShopHomeBannerAsset;
  Text CircleShopGachaBannerAsset;
  Text CircleShopGachaBgAsset;
  FIELDS(Id, Name, RewardType, Term, HomeBannerAsset, GachaBannerAsset, GachaBgAsset, Resources,
         Displays1Button, Displays10Button, SkinId, CircleShopHomeBannerAsset, CircleShopGachaBannerAsset,
         CircleShopGachaBgAsset)
};

// One card drawn: the new card, or, when the player had it already, the stack of awakening items that it went
// to.
struct GachaResultItem {
  int64_t Id = 0;
  bool IsExchanged = false;
  Ref<UserCardInfo> CardInfo;
  Ref<UserItemInfo> ItemInfo;
  FIELDS(Id, IsExchanged, CardInfo, ItemInfo)
};

struct GachaResultInfo {
  GachaRewardType RewardType = {};
  List<Ref<GachaResultItem>> Items = List<Ref<GachaResultItem>>::Empty();
  // What is left of the resource that paid.
  int64_t ResourceAmount = 0;
  FIELDS(RewardType, Items, ResourceAmount)
};

// Rates are percentages.
struct CardWinningRates {
  int64_t Id = 0;
  GachaRewardType RewardType = {};
  float WinningRate = 0;
  bool IsPickup = false;
  FIELDS(Id, RewardType, WinningRate, IsPickup)
};

struct GachaLineupWinningRates {
  Text Name;
  float WinningRate = 0;
  List<Ref<::VORN::CardWinningRates>> CardWinningRates = List<Ref<::VORN::CardWinningRates>>::Empty();
  FIELDS(Name, WinningRate, CardWinningRates)
};

struct GachaWinningRates {
  int64_t GachaId = 0;
  List<Ref<GachaLineupWinningRates>> NormalLineupWinningRates = List<Ref<GachaLineupWinningRates>>::Empty();
  List<Ref<GachaLineupWinningRates>> SpecialLineupWinningRates = List<Ref<GachaLineupWinningRates>>::Empty();
  Text NormalLabel;
  Text SpecialLabel;
  FIELDS(GachaId, NormalLineupWinningRates, SpecialLineupWinningRates, NormalLabel, SpecialLabel)
};

struct GachaExchangeItemInfo {
  GachaRewardType Type = {};
  int64_t Id = 0;
  int64_t Price = 0;
  FIELDS(Type, Id, Price)
};

struct GachaExchangeInfo {
  int64_t GachaId = 0;
  int64_t GachaCount = 0;
  int64_t GachaPoint = 0;
  List<Ref<GachaExchangeItemInfo>> Items;
  FIELDS(GachaId, GachaCount, GachaPoint, Items)
};

struct GachaCountExchangeResultInfo {
  GachaRewardType RewardType = {};
  int64_t Id = 0;
  int64_t GachaCount = 0;
  Ref<UserCardInfo> Card;
  Ref<UserItemInfo> Item;
  FIELDS(RewardType, Id, GachaCount, Card, Item)

  // The player had the card already.
  bool IsExchanged() const { return Item != nullptr; }
};

struct GachaPointExchangeItemInfo {
  int64_t Id = 0;
  Ref<RewardInfo> Reward;
  int64_t Point = 0;
  FIELDS(Id, Reward, Point)
};

struct GachaPointExchangeInfo {
  int64_t GachaPoint = 0;
  List<Ref<GachaPointExchangeItemInfo>> Rewards;
  FIELDS(GachaPoint, Rewards)
};

struct GachaPointExchangeResultInfo {
  Ref<RewardInfo> Reward;
  int64_t GachaPoint = 0;
  FIELDS(Reward, _, GachaPoint)
};

// A free draw that one member's purchase opened to the circle.
struct ShareGachaInfo {
  int64_t ShareGachaId = 0;
  int64_t GachaId = 0;
  DateTimeOffset Limit;
  Ref<UserInfo> InvokeUserInfo;
  FIELDS(ShareGachaId, GachaId, Limit, InvokeUserInfo)
};

// Both balances after 煌貨 became 蒼環石.
struct GemConvertResultInfo {
  int64_t GachaGemAmount = 0;
  Ref<::VORN::GemInfo> GemInfo;
  FIELDS(GachaGemAmount, GemInfo)
};

CONTRACT(IGachaService, GachaServiceClient,
  (GetGachaListAsync, Plain, List<Ref<GachaInfo>>()),
  (GetGachaWinningRatesAsync, Plain, Ref<GachaWinningRates>(int64_t gachaId)),
  (RollGachaAsync, Cards | Items | Header,
   Ref<GachaResultInfo>(int64_t id, int32_t times, Ref<GachaResourceInfo> resource)),
  (RollShareGachaAsync, Cards | Items | Header, Ref<GachaResultInfo>(int64_t circleId, int64_t shareGachaId)),
  (GetShareGachaInfoAsync, Plain, List<Ref<ShareGachaInfo>>(int64_t circleId)),
  (GetGachaExchangeInfo, Plain, Ref<GachaExchangeInfo>(int64_t gachaId)),
  (ExchangeGachaCount, Cards | Items | Header,
   Ref<GachaCountExchangeResultInfo>(int64_t gachaId, int64_t itemId, int64_t gachaCount)),
  (GetGachaPointExchangeInfoAsync, Plain, Ref<GachaPointExchangeInfo>()),
  (ExchangeGachaPoint, Goods, Ref<GachaPointExchangeResultInfo>(int64_t id)),
  (ConvertGemToGachaGem, Header | Told, Ref<GemConvertResultInfo>(int64_t gemAmount)),
  (GetGachaInfoAsync, Plain, Ref<GachaInfo>(int64_t gachaId)))

}
