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
  return kept && *kept != deck && VORN::Pack(**kept) == VORN::Pack(*deck);
}

}

auto DeckApi::GetCardInfo() -> Many<VORN::UserCardInfo> {
  auto cards = co_await WebApi::Ask(ICardService::GetCardList);
  if (cards) UserData::Instance().UpdateUserCards(*cards);
  co_return cards;
}

auto DeckApi::GetDeckInfo() -> Many<VORN::UserDeckInfo> {
  auto decks = co_await WebApi::Ask(ICardService::GetDeckList);
  if (decks) UserData::Instance().UpdateUserDecks(*decks);
  co_return decks;
}

auto DeckApi::GetTacticsCard() -> Many<VORN::UserTacticsCardInfo> {
  auto cards = co_await WebApi::Ask(ICardService::GetTacticsCardList);
  if (cards) UserData::Instance().UpdateUserTacticsCards(*cards);
  co_return cards;
}

engine::Routine<bool> DeckApi::SetDeckInfo(VORN::Ref<VORN::UserDeckInfo> deck) {
  auto result = co_await WebApi::AskForResult(ICardService::SaveDeck, deck);
  result.Tell();
  if (!result.IsSuccess() && (result.IsRefused() || !IsKept(deck))) co_return false;
  UserData::Instance().UpdateUserDeck(deck);
  co_return true;
}

engine::Routine<bool> DeckApi::SetDeckName(int64_t id, base::Text name) {
  auto result = co_await WebApi::Ask(ICardService::SaveDeckName, id, name);
  if (result) UserData::Instance().UpdateUserDeckName(id, name);
  co_return result.has_value();
}

}
