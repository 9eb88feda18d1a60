#pragma once

// Which skins there are, and which ones a card wears. Skins are bought through ShopSceneApi.

#include "client/Net/Answer.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

class SkinApi {
public:
  using Skins = VORN::List<VORN::Ref<VORN::SkinInfo>>;

  static Asking<Skins> GetSkinList();
  // The skins that fit that character, each with its status for the player.
  static Asking<Skins> GetCharactersSkinList(int64_t characterId);
  // `skinIds` is all that the card is to wear. The reply replaces the cached card.
  static Asking<VORN::Ref<VORN::UserCardInfo>> SetSkin(int64_t userCharacterCardId,
                                                       VORN::List<int64_t> skinIds);
};

}
