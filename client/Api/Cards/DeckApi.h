#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// Fetches the player's cards and decks and saves decks. Replies are stored in UserData; the callback gets the
// same records, so a screen that changes one changes the cached record.
class DeckApi {
public:
  static engine::Routine<> GetCardInfo(Callback<VORN::List<VORN::Ref<VORN::UserCardInfo>>> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> GetDeckInfo(Callback<VORN::List<VORN::Ref<VORN::UserDeckInfo>>> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> GetTacticsCard(Callback<VORN::List<VORN::Ref<VORN::UserTacticsCardInfo>>> callback,
                                          ErrorCallback errorCallback);
  // After a success UserData holds the record that was sent.
  static engine::Routine<> SetDeckInfo(VORN::Ref<VORN::UserDeckInfo> deck, std::function<void()> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> SetDeckName(int64_t id, base::Text name, std::function<void()> callback,
                                       ErrorCallback errorCallback);
};

}
