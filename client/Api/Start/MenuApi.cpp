/*
 * Asks the server for account changes and writes a filed deletion to the account's file.
 * SetAccountDeletePassword falls back on WithdrawMissedDeletion when it can't know whether the
 * server has acted.
 */
#include "client/Api/Start/MenuApi.h"

#include "client/Api/Start/AccountSaving.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"

namespace Vorn {

Asking<void> MenuApi::SetPassword(base::Text password) {
  co_return bool(co_await WebApi::Ask(VORN::IUserService::CreateInheritedPassword, password));
}

Asking<VORN::Ref<VORN::DeleteUserResultInfo>> MenuApi::SetAccountDeletePassword() {
  auto result = co_await WebApi::AskForResult(VORN::IUserService::DeleteUserAsync);
  if (!result.IsSuccess()) {
    result.Tell();
    // A refusal is a clear answer: nothing was filed. After any other failure the deletion may
    // stand, so it is withdrawn.
    if (!result.IsRefused()) co_await WithdrawMissedDeletion();
    co_return nullptr;
  }
  auto& filed = result.Response;
  bool isKept = SaveAccount([&] {
    Account::OverwriteSaveInheritedUser(Account::Guid(), filed->Id, Account::PushToken(), filed->Password,
                                        Account::Nickname());
  });
  if (!isKept) co_return nullptr;
  co_return filed;
}

Asking<void> MenuApi::WithdrawMissedDeletion() {
  if (!Account::AccountDeletePassword().empty()) co_return false;
  // The device's identifier goes in twice, as the password and as the identifier to use from then
  // on, so the account keeps the one it has.
  auto withdrawn = co_await WebApi::AskForResult(VORN::IRegistrationService::ExecuteInheritedPassword,
                                                 Account::Code(), Account::Guid(), Account::Guid());
  co_return withdrawn.IsSuccess();
}

}
