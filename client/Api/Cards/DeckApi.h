#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

// Fetches the player's cards and decks and saves decks. Replies are stored in UserData and returned: the same
// records, so a screen that changes one changes the cached record.
class DeckApi {
  template <class T> using Many = Asking<VORN::List<VORN::Ref<T>>>;

public:
  static Many<VORN::UserCardInfo> GetCardInfo();
  static Many<VORN::UserDeckInfo> GetDeckInfo();
  static Many<VORN::UserTacticsCardInfo> GetTacticsCard();
  // Whether the server has saved the deck. UserData then holds the record that was sent.
  static engine::Routine<bool> SetDeckInfo(VORN::Ref<VORN::UserDeckInfo> deck);
  static engine::Routine<bool> SetDeckName(int64_t id, base::Text name);
};

}
