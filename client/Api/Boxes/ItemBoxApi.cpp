#include "client/Api/Boxes/ItemBoxApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/State/UserData.h"

namespace Vorn {

engine::Routine<> ItemBoxApi::GetItemBoxInfo(Callback<VORN::Ref<VORN::ItemBoxInfo>> callback,
                                             ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(VORN::IItemBoxService::ListUserItemAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  if (result.Response) {
    UserData::Instance().UpdateUserItems(result.Response->UserItemInfoList);
    UserData::Instance().UpdateUserSkins(result.Response->UserSkinInfoList);
  }
  if (callback) callback(result.Response);
}

}
