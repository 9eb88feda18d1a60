#pragma once

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

// The player's own profile and account, and a look at others. Changes answer with the player as changed.
CONTRACT(IUserService,
  (UpdateProfileAsync, Plain,
   Ref<UserInfo>(Text name, Text introduction, int64_t iconId, int64_t frameId, int64_t backgroundId)),
  (UpdateProfileGenderAsync, Plain, Ref<UserInfo>(UserGender gender)),
  (UpdateProfileIntroductionAsync, Plain, Ref<UserInfo>(Text introduction)),
  (UpdateProfileIconAsync, Plain, Ref<UserInfo>(int64_t iconId)),
  (UpdateProfileIconFrameAsync, Plain, Ref<UserInfo>(int64_t iconFrameId)),
  (UpdateProfileActiveTimeAsync, Plain,
   Ref<UserInfo>(int32_t startHour, int32_t startMinute, int32_t endHour, int32_t endMinute)),
  (UpdateProfile3DCharacterIdAsync, Plain, Ref<UserInfo>(int64_t profile3DCharacterId)),
  (UpdateProfileCardIdAsync, Plain, Ref<UserInfo>(int64_t cardId)),
  (SetRegistrationTokenAsync, Plain, Ref<UserInfo>(Text token)),
  (GetUserHonorList, Plain, List<Ref<UserHonorInfo>>()),
  (UpdateUserHonorId, Plain, Ref<UserInfo>(int64_t honorId)),
  (CreateInheritedPassword, Plain, Ref<UserInfo>(Text password)),
  (GetUserByNameAsync, Plain, Ref<UserInfo>(Text userName)),
  (GetUserByIdAsync, Plain, Ref<UserInfo>(int64_t id)),
  (SendLikeAsync, Plain, void(int64_t userId)),
  (DeleteUserAsync, Plain, Ref<DeleteUserResultInfo>()))

}
