#include "client/Api/People/UserProfileUpdateApi.h"

#include "client/Api/People/PlainCall.h"
#include "core/Shared/Services/UserService.h"

namespace Vorn {

using VORN::IUserService;

engine::Routine<> UserProfileUpdateApi::UpdateUserGender(VORN::UserGender gender, Done done,
                                                         ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::UpdateProfileGenderAsync, gender), done, fail);
}

engine::Routine<> UserProfileUpdateApi::UpdatePlayerIcon(int64_t iconId, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::UpdateProfileIconAsync, iconId), done, fail);
}

engine::Routine<> UserProfileUpdateApi::UpdatePlayerFrame(int64_t frameId, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::UpdateProfileIconFrameAsync, frameId), done, fail);
}

engine::Routine<> UserProfileUpdateApi::UpdateSelfintroduction(base::Text text, Done done,
                                                               ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::UpdateProfileIntroductionAsync, text), done, fail);
}

engine::Routine<> UserProfileUpdateApi::UpdateActiveTime(int32_t startHour, int32_t startMinute,
                                                         int32_t endHour, int32_t endMinute, Done done,
                                                         ErrorCallback fail) {
  return PlainCall(
      WebApi::Call(IUserService::UpdateProfileActiveTimeAsync, startHour, startMinute, endHour, endMinute),
      done, fail);
}

engine::Routine<> UserProfileUpdateApi::UpdateProfileCardId(int64_t id, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::UpdateProfileCardIdAsync, id), done, fail);
}

engine::Routine<> UserProfileUpdateApi::FriendSearch(base::Text name, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::GetUserByNameAsync, name), done, fail);
}

engine::Routine<> UserProfileUpdateApi::FriendSearch(int64_t id, Done done, ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::GetUserByIdAsync, id), done, fail);
}

engine::Routine<> UserProfileUpdateApi::SendLikeStamp(int64_t userId, std::function<void()> done,
                                                      ErrorCallback fail) {
  return PlainCall(WebApi::Call(IUserService::SendLikeAsync, userId), done, fail);
}

}
