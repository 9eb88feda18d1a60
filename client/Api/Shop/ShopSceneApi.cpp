#include "client/Api/Shop/ShopSceneApi.h"

#include "client/Net/WebApi.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using engine::Routine;
using VORN::IShopService;

namespace {

template <class T, class Success>
Routine<> Ask(base::Task<ServiceResult<T>> call, Success callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(call);
  if (!result.IsSuccess()) {
    if (errorCallback) errorCallback();
  } else if constexpr (std::is_invocable_v<Success>) {
    if (callback) callback();
  } else {
    if (callback) callback(result.Response);
  }
}

Routine<> Purchase(base::Task<ServiceResult<ShopSceneApi::Result>> call,
                   Callback<ShopSceneApi::Result> callback, ErrorCallback errorCallback) {
  if (!errorCallback) errorCallback = [] {};
  auto result = co_await WebApi::CallService(call);
  if (!result.IsSuccess()) co_return errorCallback();
  // Kept at once: the screen, and this routine with it, may go during the refresh.
  ShopSceneApi::KeepPurchaseResult(result.Response);
  co_await WebApi::GetHeader(nullptr, errorCallback);
  if (callback) callback(result.Response);
}

Callback<ShopSceneApi::Limitation> KeepLimitation(Callback<ShopSceneApi::Limitation> callback) {
  return [callback](auto& info) {
    Account::billingLimitationInfo = info;
    if (callback) callback(info);
  };
}

}

Routine<> ShopSceneApi::ListShopLinenup(VORN::ShopType shopType, Callback<Lineups> callback,
                                        ErrorCallback errorCallback) {
  return Ask(WebApi::Call(IShopService::ListShopLinenupAsync, shopType), callback, errorCallback);
}

Routine<> ShopSceneApi::ListCircleShopLineup(int64_t circleId, Callback<Lineups> callback,
                                             ErrorCallback errorCallback) {
  return Ask(WebApi::Call(IShopService::ListCircleShopLinenupAsync, circleId), callback, errorCallback);
}

Routine<> ShopSceneApi::PurchaseShop(int64_t shopId, int64_t lineupId, Callback<Result> callback,
                                     ErrorCallback errorCallback) {
  return Purchase(WebApi::Call(IShopService::PurchaseShopAsync, shopId, lineupId), callback, errorCallback);
}

Routine<> ShopSceneApi::PurhaseCircleShop(int64_t shopId, int64_t lineupId, int64_t circleId,
                                          Callback<Result> callback, ErrorCallback errorCallback) {
  return Purchase(WebApi::Call(IShopService::PurchaseCircleShopAsync, shopId, lineupId, circleId), callback,
                  errorCallback);
}

Routine<> ShopSceneApi::GetBillingLimitation(Callback<Limitation> callback, ErrorCallback errorCallback) {
  return Ask(WebApi::Call(IShopService::GetBillingLimitationAsync), KeepLimitation(callback), errorCallback);
}

Routine<> ShopSceneApi::SetBillingLimitation(VORN::AgeType type, Callback<Limitation> callback,
                                             ErrorCallback errorCallback) {
  return Ask(WebApi::Call(IShopService::SetBillingLimitationAsync, type), KeepLimitation(callback),
             errorCallback);
}

Routine<> ShopSceneApi::PreparePurchase(int64_t productLineupId, std::function<void()> callback,
                                        ErrorCallback errorCallback) {
  return PreparePurchase(productLineupId, std::nullopt, callback, errorCallback);
}

Routine<> ShopSceneApi::PreparePurchase(int64_t productLineupId, std::optional<int64_t> circleId,
                                        std::function<void()> callback, ErrorCallback errorCallback) {
  return Ask(WebApi::Call(IShopService::PreparePurchaseAsync, productLineupId, circleId), callback,
             errorCallback);
}

Routine<> ShopSceneApi::CancelPurchase(std::function<void()> callback, ErrorCallback errorCallback) {
  return Ask(WebApi::Call(IShopService::CancelPurchaseAsync), callback, errorCallback);
}

void ShopSceneApi::KeepPurchaseResult(const Result& result) {
  if (!result) return;
  UserData::Instance().UpdateUserItems(result->Items);
  UserData::Instance().UpdateUserSkins(result->Skins);
  if (result->GemInfo && Account::headerInfo) Account::headerInfo->GemInfo = result->GemInfo;
}

}
