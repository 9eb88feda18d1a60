#include "client/Api/Cards/SkinApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::ICharacterService;

engine::Routine<> SkinApi::GetSkinList(Callback<Skins> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICharacterService::GetSkinListAsync);
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

engine::Routine<> SkinApi::GetCharactersSkinList(int64_t characterId, Callback<Skins> callback,
                                                 ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICharacterService::GetCharactersSkinListAsync, characterId);
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

engine::Routine<> SkinApi::SetSkin(int64_t userCharacterCardId, VORN::List<int64_t> skinIds,
                                   Callback<VORN::Ref<VORN::UserCardInfo>> callback,
                                   ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ICharacterService::SetSkinAsync, userCharacterCardId, skinIds);
  if (!result.IsSuccess() || !result.Response) co_return errorCallback();
  UserData::Instance().UpdateUserCard(result.Response);
  if (callback) callback(result.Response);
}

}
