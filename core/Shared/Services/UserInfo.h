#pragma once

// A player, as anybody may see one: the profile, the counters, the circles and the honors.

#include <optional>

#include "core/Shared/Services/CardInfo.h"

namespace VORN {

// A Tutee still plays the tutorial, and many screens hide what comes later.
ENUM(UserKind, Player, Tutee, SuperUser, Official, Banned)
ENUM(UserGender, None, Man, Woman, Other)
ENUM(CircleType, Normal, Beginner, Official)

struct UserPropertyInfo {
  int32_t Rank = 1;
  int64_t Exp = 0;
  int64_t Gold = 0;
  bool IsVIP = false;
  int64_t TotalStrength = 0;
  int64_t HonorId = 0;
  // 蒼環石, which pays for gachas.
  int64_t GachaGem = 0;
  int32_t TutorialProgress = 0;
  FIELDS(Rank, Exp, Gold, IsVIP, TotalStrength, HonorId, GachaGem, TutorialProgress)
};

struct UserCircleInfo {
  Text Name;
  int64_t IconId = 0;
  ::VORN::CircleType CircleType = {};
  FIELDS(Name, IconId, CircleType)
};

struct UserHonorInfo {
  int64_t Id = 0;
  int64_t HonorId = 0;
  FIELDS(Id, HonorId)
};

struct UserInfo {
  // The user id in decimal digits. Other records have the same id as a number.
  Text Id = "";
  Text Name = "";
  UserGender Gender = {};
  Text Introduction = "";
  int64_t ProfileIconId = 0;
  int64_t ProfileIconFrameId = 0;
  int64_t ProfileBackgroundId = 0;
  // 0 for none.
  int64_t HonorId = 0;
  Ref<::VORN::UserPropertyInfo> UserPropertyInfo;
  // Start and end, of which only hour and minute count; empty when not set.
  List<DateTime> ActiveTime;
  List<Ref<UserCircleInfo>> Circles;
  // What players tell each other to become friends.
  uint64_t Code = 0;
  List<Ref<UserHonorInfo>> Honors;
  int64_t Profile3DCharacterId = 0;
  std::optional<DateTimeOffset> VipLimit;
  Ref<UserCardInfo> ProfileCardInfo;
  ::VORN::UserKind UserKind = {};
  FIELDS(Id, Name, Gender, Introduction, ProfileIconId, ProfileIconFrameId, ProfileBackgroundId, HonorId,
         UserPropertyInfo, ActiveTime, Circles, Code, Honors, Profile3DCharacterId, VipLimit, ProfileCardInfo,
         UserKind)
};

// With both of these the player can take back a deletion.
struct DeleteUserResultInfo {
  uint64_t Id = 0;
  Text Password;
  FIELDS(Id, Password)
};

}
