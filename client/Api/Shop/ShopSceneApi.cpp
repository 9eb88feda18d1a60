/*
 * Sends the shop's requests to IShopService and puts what the replies change into the caches. Each
 * public method starts a request and hands it to a helper that awaits it: listings go through
 * Hear, purchases through Purchase, and both billing limitation calls through KeepLimitation. The
 * two calls around a store purchase keep nothing and go straight to WebApi::Ask.
 */
#include "client/Api/Shop/ShopSceneApi.h"

#include "client/Net/WebApi.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IShopService;

namespace {

// Works on the whole result rather than the bare answer, so that a failure can stay silent. The
// caller gets an empty answer for a failure either way.
Asking<ShopSceneApi::Lineups> Hear(engine::Routine<WebApi::Result<ShopSceneApi::Lineups>> asking,
                                   bool isAskedFor) {
  auto answer = co_await std::move(asking);
  if (answer.IsSuccess()) co_return answer.Response;
  if (isAskedFor) answer.Tell();
  co_return std::nullopt;
}

Asking<ShopSceneApi::Result> Purchase(Asking<ShopSceneApi::Result> asking) {
  auto result = co_await std::move(asking);
  if (!result) co_return nullptr;
  // Kept at once: the screen, and this routine with it, may go during the fetch.
  ShopSceneApi::KeepPurchaseResult(result);
  // The outcome of this fetch isn't looked at: the purchase has been made, so its result is
  // returned regardless, but not before the fetch has ended.
  co_await HoldingsFetch::Finish();
  co_return result;
}

Asking<ShopSceneApi::Limitation> KeepLimitation(Asking<ShopSceneApi::Limitation> asking) {
  auto limitation = co_await std::move(asking);
  // Without a reply the limitation known so far stays.
  if (limitation) Account::billingLimitationInfo = limitation;
  co_return limitation;
}

}

auto ShopSceneApi::ListShopLinenup(VORN::ShopType shopType, bool isAskedFor) -> Asking<Lineups> {
  return Hear(WebApi::AskForResult(IShopService::ListShopLinenupAsync, shopType), isAskedFor);
}

auto ShopSceneApi::ListCircleShopLineup(int64_t circleId, bool isAskedFor) -> Asking<Lineups> {
  return Hear(WebApi::AskForResult(IShopService::ListCircleShopLinenupAsync, circleId), isAskedFor);
}

auto ShopSceneApi::PurchaseShop(int64_t shopId, int64_t lineupId) -> Asking<Result> {
  return Purchase(WebApi::Ask(IShopService::PurchaseShopAsync, shopId, lineupId));
}

auto ShopSceneApi::PurhaseCircleShop(int64_t shopId, int64_t lineupId, int64_t circleId) -> Asking<Result> {
  return Purchase(WebApi::Ask(IShopService::PurchaseCircleShopAsync, shopId, lineupId, circleId));
}

auto ShopSceneApi::GetBillingLimitation() -> Asking<Limitation> {
  return KeepLimitation(WebApi::Ask(IShopService::GetBillingLimitationAsync));
}

auto ShopSceneApi::SetBillingLimitation(VORN::AgeType type) -> Asking<Limitation> {
  return KeepLimitation(WebApi::Ask(IShopService::SetBillingLimitationAsync, type));
}

Asking<void> ShopSceneApi::PreparePurchase(int64_t productLineupId, std::optional<int64_t> circleId) {
  return WebApi::Ask(IShopService::PreparePurchaseAsync, productLineupId, circleId);
}

Asking<void> ShopSceneApi::CancelPurchase() { return WebApi::Ask(IShopService::CancelPurchaseAsync); }

void ShopSceneApi::KeepPurchaseResult(const Result& result) {
  if (!result) return;
  UserData::Instance().UpdateUserItems(result->Items);
  UserData::Instance().UpdateUserSkins(result->Skins);
  // The stones live inside the cached header, so without a header there is nowhere to put them.
  if (result->GemInfo && Account::headerInfo) Account::headerInfo->GemInfo = result->GemInfo;
}

}
