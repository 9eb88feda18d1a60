/*
 * Passes profile changes, player searches and likes to the user service. Each method is a single
 * call whose answer goes back untouched, so a caller that wants the new profile shown must store
 * the returned user itself.
 */
#include "client/Api/People/UserProfileUpdateApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/UserService.h"

namespace Vorn {

using VORN::IUserService;
using User = UserProfileUpdateApi::User;

User UserProfileUpdateApi::UpdateUserGender(VORN::UserGender gender) {
  return WebApi::Ask(IUserService::UpdateProfileGenderAsync, gender);
}

User UserProfileUpdateApi::UpdatePlayerIcon(int64_t iconId) {
  return WebApi::Ask(IUserService::UpdateProfileIconAsync, iconId);
}

User UserProfileUpdateApi::UpdatePlayerFrame(int64_t frameId) {
  return WebApi::Ask(IUserService::UpdateProfileIconFrameAsync, frameId);
}

User UserProfileUpdateApi::UpdateSelfintroduction(base::Text text) {
  return WebApi::Ask(IUserService::UpdateProfileIntroductionAsync, text);
}

// The order is start hour, start minute, end hour, end minute, and nothing here checks ranges:
// 22:30 to 1:15 goes out as 22, 30, 1, 15.
User UserProfileUpdateApi::UpdateActiveTime(int32_t startHour, int32_t startMinute, int32_t endHour,
                                            int32_t endMinute) {
  return WebApi::Ask(IUserService::UpdateProfileActiveTimeAsync, startHour, startMinute, endHour, endMinute);
}

User UserProfileUpdateApi::UpdateProfileCardId(int64_t id) {
  return WebApi::Ask(IUserService::UpdateProfileCardIdAsync, id);
}

User UserProfileUpdateApi::FriendSearch(base::Text name) {
  return WebApi::Ask(IUserService::GetUserByNameAsync, name);
}

// The argument's type picks the search: a number typed as text is looked up as a name.
User UserProfileUpdateApi::FriendSearch(int64_t id) {
  return WebApi::Ask(IUserService::GetUserByIdAsync, id);
}

Asking<void> UserProfileUpdateApi::SendLikeStamp(int64_t userId) {
  return WebApi::Ask(IUserService::SendLikeAsync, userId);
}

}
