#include "client/Api/Start/MenuApi.h"

#include "client/Api/Start/AccountSaving.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"

namespace Vorn {

engine::Routine<> MenuApi::SetPassword(base::Text password, std::function<void()> callback,
                                       ErrorCallback errorCallback) {
  auto set = co_await WebApi::AskInDetail(VORN::IUserService::CreateInheritedPassword, password);
  auto& next = set.IsSuccess() ? callback : errorCallback;
  if (next) next();
}

engine::Routine<> MenuApi::SetAccountDeletePassword(Callback<VORN::DeleteUserResultInfo> callback,
                                                    ErrorCallback errorCallback) {
  auto filed = co_await WebApi::AskInDetail(VORN::IUserService::DeleteUserAsync);
  bool isKept =
      filed.IsSuccess() && filed.Response && SaveAccount([&] {
        Account::OverwriteSaveInheritedUser(Account::Guid(), filed.Response->Id, Account::PushToken(),
                                            filed.Response->Password, Account::Nickname());
      });
  if (isKept && callback) callback(*filed.Response);
  if (!isKept && errorCallback) errorCallback();
}

}
