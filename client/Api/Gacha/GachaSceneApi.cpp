#include "client/Api/Gacha/GachaSceneApi.h"

#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Api/Cards/DeckApi.h"
#include "client/Net/WebApi.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using namespace VORN;
using engine::Routine;

namespace {

// For the calls that change no cache.
template <class Call, class Done> Routine<> Ask(Call call, Done callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(std::move(call));
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

// Only what came replaces what is cached.
void Keep(const RewardInfo& reward) {
  auto& received = reward.ReceiveItem;
  if (!received) return;
  switch (reward.ContentType) {
  case RewardContentType::Item: return UserData::Instance().UpdateUserItem(received->ItemInfo);
  case RewardContentType::Skin: return UserData::Instance().UpdateUserSkin(received->SkinInfo);
  case RewardContentType::CharacterCard: return UserData::Instance().UpdateUserCard(received->CardInfo);
  case RewardContentType::Gem:
  case RewardContentType::GachaGem:
    if (received->UserGem) Account::headerInfo->GemInfo = received->UserGem;
    return;
  case RewardContentType::Gold:
    Account::headerInfo->UserInfo->UserPropertyInfo->Gold = received->Gold;
    return;
  default: return;
  }
}

}

Routine<> GachaSceneApi::GetGachaList(ListReply<GachaInfo> callback, ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::GetGachaListAsync), callback, errorCallback);
}

Routine<> GachaSceneApi::GetCircleShopGacha(int64_t gachaId, Reply<GachaInfo> callback,
                                            ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::GetGachaInfoAsync, gachaId), callback, errorCallback);
}

Routine<> GachaSceneApi::GachaWinningRates(int64_t gachaId, Reply<VORN::GachaWinningRates> callback,
                                           ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::GetGachaWinningRatesAsync, gachaId), callback, errorCallback);
}

Routine<> GachaSceneApi::RollGacha(int64_t id, Ref<GachaDrawDatum> datum, Reply<GachaResultInfo> callback,
                                   ErrorCallback errorCallback) {
  Ref<GachaResourceInfo> payment = GachaResourceInfo(*datum->Resource);
  payment->Count = datum->Price();
  auto result =
      co_await WebApi::CallService(WebApi::Call(IGachaService::RollGachaAsync, id, datum->Count, payment));
  if (!result.IsSuccess() || !result.Response) co_return errorCallback();
  for (auto& item : result.Response->Items) {
    if (item && item->IsExchanged) UserData::Instance().UpdateUserItem(item->ItemInfo);
    if (item && !item->IsExchanged) UserData::Instance().UpdateUserCard(item->CardInfo);
  }
  if (callback) callback(result.Response);
}

Routine<> GachaSceneApi::ConvertGemToGachaGem(int64_t gemAmount, Reply<GemConvertResultInfo> callback,
                                              ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::ConvertGemToGachaGem, gemAmount), callback, errorCallback);
}

Routine<> GachaSceneApi::GetGachaExchangeInfo(int64_t gachaId, Reply<GachaExchangeInfo> callback,
                                              ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::GetGachaExchangeInfo, gachaId), callback, errorCallback);
}

Routine<> GachaSceneApi::ExchangeGachaCount(int64_t gachaId, int64_t itemId, int64_t gachaCount,
                                            Reply<GachaCountExchangeResultInfo> callback,
                                            ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(
      WebApi::Call(IGachaService::ExchangeGachaCount, gachaId, itemId, gachaCount));
  if (!result.IsSuccess() || !result.Response) co_return errorCallback();
  auto& reply = *result.Response;
  if (reply.RewardType == GachaRewardType::CharacterCard) {
    if (reply.IsExchanged()) {
      UserData::Instance().UpdateUserItem(reply.Item);
    } else {
      UserData::Instance().UpdateUserCard(reply.Card);
    }
  }
  if (callback) callback(result.Response);
}

Routine<> GachaSceneApi::GetExchangeGachaPointInfo(Reply<GachaPointExchangeInfo> callback,
                                                   ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::GetGachaPointExchangeInfoAsync), callback, errorCallback);
}

Routine<> GachaSceneApi::ExchangeGachaPoint(int64_t id, Reply<GachaPointExchangeResultInfo> callback,
                                            ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(IGachaService::ExchangeGachaPoint, id));
  if (!result.IsSuccess() || !result.Response) co_return errorCallback();
  if (result.Response->Reward) Keep(*result.Response->Reward);
  if (callback) callback(result.Response);
}

Routine<> GachaSceneApi::GetShareGachaInfo(int64_t circleId, ListReply<ShareGachaInfo> callback,
                                           ErrorCallback errorCallback) {
  co_await Ask(WebApi::Call(IGachaService::GetShareGachaInfoAsync, circleId), callback, errorCallback);
}

Routine<> GachaSceneApi::RollShareGacha(int64_t circleId, int64_t shareGachaId,
                                        Reply<GachaResultInfo> callback, ErrorCallback errorCallback) {
  auto result =
      co_await WebApi::CallService(WebApi::Call(IGachaService::RollShareGachaAsync, circleId, shareGachaId));
  if (!result.IsSuccess()) co_return errorCallback();
  co_await DeckApi::GetCardInfo(nullptr, errorCallback);
  co_await ItemBoxApi::GetItemBoxInfo(nullptr, errorCallback);
  if (callback) callback(result.Response);
}

}
