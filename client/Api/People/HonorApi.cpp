/*
 * Loads the player's honors into UserData and changes the one in the account's header. Local state
 * changes only after the server has answered.
 */
#include "client/Api/People/HonorApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::IUserService;

Asking<VORN::List<VORN::Ref<VORN::UserHonorInfo>>> HonorApi::GetHonorInfo() {
  auto honors = co_await WebApi::Ask(IUserService::GetUserHonorList);
  if (honors) UserData::Instance().UpdateUserHonors(*honors);
  co_return honors;
}

Asking<void> HonorApi::SetHonorInfo(int64_t id) {
  // On failure the header keeps the old honor, so it doesn't show a choice the server hasn't
  // taken.
  if (!co_await WebApi::Ask(IUserService::UpdateUserHonorId, id)) co_return false;
  // A new record, which the profile notices.
  auto own = *Account::headerInfo->UserInfo;
  own.HonorId = id;
  Account::headerInfo->UserInfo = own;
  co_return true;
}

}
