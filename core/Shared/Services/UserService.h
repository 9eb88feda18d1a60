#pragma once

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

// The player's own profile and account, and a look at others. Changes answer with the player as changed.
CONTRACT(IUserService, UserServiceClient,
  (UpdateProfileAsync, Header | Edit,
   Ref<UserInfo>(Text name, Text introduction, int64_t iconId, int64_t frameId, int64_t backgroundId)),
  (UpdateProfileGenderAsync, Header | Edit, Ref<UserInfo>(UserGender gender)),
  (UpdateProfileIntroductionAsync, Header | Edit, Ref<UserInfo>(Text introduction)),
  (UpdateProfileIconAsync, Header | Edit, Ref<UserInfo>(int64_t iconId)),
  (UpdateProfileIconFrameAsync, Header | Edit, Ref<UserInfo>(int64_t iconFrameId)),
  (UpdateProfileActiveTimeAsync, Header | Edit,
   Ref<UserInfo>(int32_t startHour, int32_t startMinute, int32_t endHour, int32_t endMinute)),
  (UpdateProfile3DCharacterIdAsync, Header | Edit, Ref<UserInfo>(int64_t profile3DCharacterId)),
  (UpdateProfileCardIdAsync, Header | Edit, Ref<UserInfo>(int64_t cardId)),
  (SetRegistrationTokenAsync, Header | Edit | MayBeNil, Ref<UserInfo>(Text token)),
  (GetUserHonorList, Plain, List<Ref<UserHonorInfo>>()),
  (UpdateUserHonorId, Header | Edit | MayBeNil, Ref<UserInfo>(int64_t honorId)),
  (CreateInheritedPassword, Header | Edit | MayBeNil, Ref<UserInfo>(Text password)),
  (GetUserByNameAsync, Plain, Ref<UserInfo>(Text userName)),
  (GetUserByIdAsync, Plain, Ref<UserInfo>(int64_t id)),
  (SendLikeAsync, Plain, void(int64_t userId)),
  (DeleteUserAsync, Plain, Ref<DeleteUserResultInfo>()))

}
