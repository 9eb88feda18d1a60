#include "client/Api/Cards/SkinApi.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"

namespace Vorn {

using VORN::ICharacterService;

auto SkinApi::GetSkinList() -> Asking<Skins> { return WebApi::Ask(ICharacterService::GetSkinListAsync); }

auto SkinApi::GetCharactersSkinList(int64_t characterId) -> Asking<Skins> {
  return WebApi::Ask(ICharacterService::GetCharactersSkinListAsync, characterId);
}

Asking<VORN::Ref<VORN::UserCardInfo>> SkinApi::SetSkin(int64_t userCharacterCardId,
                                                       VORN::List<int64_t> skinIds) {
  auto card = co_await WebApi::Ask(ICharacterService::SetSkinAsync, userCharacterCardId, skinIds);
  if (card) Holdings::KeepChanged(card);
  co_return card;
}

}
