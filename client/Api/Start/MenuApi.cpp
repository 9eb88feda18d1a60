#include "client/Api/Start/MenuApi.h"

#include "client/Api/Start/AccountSaving.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"

namespace Vorn {

engine::Routine<> MenuApi::SetPassword(base::Text password, std::function<void()> callback,
                                       ErrorCallback errorCallback) {
  auto set =
      co_await WebApi::CallService(WebApi::Call(VORN::IUserService::CreateInheritedPassword, password));
  auto& next = set.IsSuccess() ? callback : errorCallback;
  if (next) next();
}

engine::Routine<> MenuApi::SetAccountDeletePassword(Callback<VORN::DeleteUserResultInfo> callback,
                                                    ErrorCallback errorCallback) {
  auto filed = co_await WebApi::CallService(WebApi::Call(VORN::IUserService::DeleteUserAsync));
  if (!filed.IsSuccess() || !filed.Response) {
    if (errorCallback) errorCallback();
    co_return;
  }
  auto& answer = *filed.Response;
  // The player reads the password now, whether or not the file can be written.
  SaveAccount([&] {
    Account::OverwriteSaveInheritedUser(Account::Guid(), answer.Id, Account::PushToken(), answer.Password,
                                        Account::Nickname());
  });
  if (callback) callback(answer);
}

}
