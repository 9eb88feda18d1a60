#include "client/Api/People/HonorApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IUserService;

engine::Routine<> HonorApi::GetHonorInfo(Callback<VORN::List<VORN::Ref<VORN::UserHonorInfo>>> callback,
                                         ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(IUserService::GetUserHonorList));
  if (!result.IsSuccess()) co_return errorCallback();
  UserData::Instance().UpdateUserHonors(result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> HonorApi::SetHonorInfo(int64_t id, std::function<void()> callback,
                                         ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(IUserService::UpdateUserHonorId, id));
  if (!result.IsSuccess()) co_return errorCallback();
  Account::headerInfo->UserInfo->HonorId = id;
  if (callback) callback();
}

}
