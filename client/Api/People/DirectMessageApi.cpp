#include "client/Api/People/DirectMessageApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

using VORN::IDirectMessageSettingService;

engine::Routine<> DirectMessageApi::GetDirectMessageRelationAsync(
    Callback<VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>> callback, ErrorCallback errorCallback) {
  auto result =
      co_await WebApi::CallService(WebApi::Call(IDirectMessageSettingService::GetDirectMessageRelationAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

}
