#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// The player's cards and decks. Both answers are kept in UserData, which shares their records with the
// callback.
class DeckApi {
public:
  static engine::Routine<> GetCardInfo(Callback<VORN::List<VORN::Ref<VORN::UserCardInfo>>> callback,
                                       ErrorCallback errorCallback);
  static engine::Routine<> GetDeckInfo(Callback<VORN::List<VORN::Ref<VORN::UserDeckInfo>>> callback,
                                       ErrorCallback errorCallback);
};

}
