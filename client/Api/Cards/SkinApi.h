#pragma once

// Which skins there are, and which ones a card wears. Skins are bought through ShopSceneApi.

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class SkinApi {
public:
  using Skins = VORN::List<VORN::Ref<VORN::SkinInfo>>;

  static engine::Routine<> GetSkinList(Callback<Skins> callback, ErrorCallback errorCallback);
  // The skins that fit that character, each with its status for the player.
  static engine::Routine<> GetCharactersSkinList(int64_t characterId, Callback<Skins> callback,
                                                 ErrorCallback errorCallback);
  // `skinIds` is all that the card is to wear. The reply replaces the cached card.
  static engine::Routine<> SetSkin(int64_t userCharacterCardId, VORN::List<int64_t> skinIds,
                                   Callback<VORN::Ref<VORN::UserCardInfo>> callback,
                                   ErrorCallback errorCallback);
};

}
