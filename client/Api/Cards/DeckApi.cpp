#include "client/Api/Cards/DeckApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::ICardService;

engine::Routine<> DeckApi::GetCardInfo(Callback<VORN::List<VORN::Ref<VORN::UserCardInfo>>> callback,
                                       ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(ICardService::GetCardList));
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserCards(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> DeckApi::GetDeckInfo(Callback<VORN::List<VORN::Ref<VORN::UserDeckInfo>>> callback,
                                       ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(ICardService::GetDeckList));
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserDecks(result.Response);
  if (callback) callback(result.Response);
}

}
