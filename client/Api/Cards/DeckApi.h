#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// The player's cards and decks. Answers are kept in UserData, which shares their records with the
// callback.
class DeckApi {
public:
  static engine::Routine<> GetCardInfo(Callback<VORN::List<VORN::Ref<VORN::UserCardInfo>>> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> GetDeckInfo(Callback<VORN::List<VORN::Ref<VORN::UserDeckInfo>>> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> GetTacticsCard(Callback<VORN::List<VORN::Ref<VORN::UserTacticsCardInfo>>> callback,
                                          ErrorCallback errorCallback);
  // The cache takes the record that was sent.
  static engine::Routine<> SetDeckInfo(VORN::Ref<VORN::UserDeckInfo> deck, std::function<void()> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> SetDeckName(int64_t id, base::Text name, std::function<void()> callback,
                                       ErrorCallback errorCallback);
};

}
