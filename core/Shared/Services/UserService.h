#pragma once

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

// The player's own profile and account, and a look at others. Changes answer with the player as changed.
CONTRACT(IUserService,
  (UpdateProfileAsync,
   Ref<UserInfo>(Text name, Text introduction, int64_t iconId, int64_t frameId, int64_t backgroundId)),
  (UpdateProfileGenderAsync, Ref<UserInfo>(UserGender gender)),
  (UpdateProfileIntroductionAsync, Ref<UserInfo>(Text introduction)),
  (UpdateProfileIconAsync, Ref<UserInfo>(int64_t iconId)),
  (UpdateProfileIconFrameAsync, Ref<UserInfo>(int64_t iconFrameId)),
  (UpdateProfileActiveTimeAsync,
   Ref<UserInfo>(int32_t startHour, int32_t startMinute, int32_t endHour, int32_t endMinute)),
  (UpdateProfile3DCharacterIdAsync, Ref<UserInfo>(int64_t profile3DCharacterId)),
  (UpdateProfileCardIdAsync, Ref<UserInfo>(int64_t cardId)),
  (SetRegistrationTokenAsync, Ref<UserInfo>(Text token)),
  (GetUserHonorList, List<Ref<UserHonorInfo>>()),
  (UpdateUserHonorId, Ref<UserInfo>(int64_t honorId)),
  (CreateInheritedPassword, Ref<UserInfo>(Text password)),
  (GetUserByNameAsync, Ref<UserInfo>(Text userName)),
  (GetUserByIdAsync, Ref<UserInfo>(int64_t id)),
  (SendLikeAsync, void(int64_t userId)),
  (DeleteUserAsync, Ref<DeleteUserResultInfo>()))

}
