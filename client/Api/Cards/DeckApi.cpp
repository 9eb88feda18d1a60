#include "client/Api/Cards/DeckApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::ICardService;

namespace {

// After a lost answer the decks have been fetched anew, and show whether the server has saved this one.
bool IsKept(const VORN::Ref<VORN::UserDeckInfo>& deck) {
  auto* kept = UserData::Instance().UserDecks().Find(deck->Id);
  return kept && *kept != deck && (*kept)->ShortRangeCardIds == deck->ShortRangeCardIds &&
         (*kept)->LongRangeCardIds == deck->LongRangeCardIds;
}

}

engine::Routine<> DeckApi::GetCardInfo(Callback<VORN::List<VORN::Ref<VORN::UserCardInfo>>> callback,
                                       ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICardService::GetCardList);
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserCards(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> DeckApi::GetDeckInfo(Callback<VORN::List<VORN::Ref<VORN::UserDeckInfo>>> callback,
                                       ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICardService::GetDeckList);
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserDecks(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> DeckApi::GetTacticsCard(Callback<VORN::List<VORN::Ref<VORN::UserTacticsCardInfo>>> callback,
                                          ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICardService::GetTacticsCardList);
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserTacticsCards(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> DeckApi::SetDeckInfo(VORN::Ref<VORN::UserDeckInfo> deck, std::function<void()> callback,
                                       ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICardService::SaveDeck, deck);
  if (!result.IsSuccess() && (result.IsRefused() || !IsKept(deck))) co_return errorCallback();
  UserData::Instance().UpdateUserDeck(deck);
  if (callback) callback();
}

engine::Routine<> DeckApi::SetDeckName(int64_t id, base::Text name, std::function<void()> callback,
                                       ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICardService::SaveDeckName, id, name);
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserDeckName(id, name);
  if (callback) callback();
}

}
