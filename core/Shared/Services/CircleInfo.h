#pragma once

// Circles, the guilds of the game, and how a player stands to one.

#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

// Approval: the circle's masters decide who joins.
ENUM(CircleRequirement, None, Approval)
ENUM(CircleKickPolicy, None, Auto)
ENUM(CirclePlayStyle, Casual, Hardcore)
// Subscribed are the members, Pending those who have applied.
ENUM(CircleRelationStatus, None, Subscribed, Unsubscribed, Pending, Invited, Cancelled, Baned)
ENUM(MemberHierarchy, None, Master, SubMaster, Member)

struct HashTagInfo {
  Text Id;
  Text Name;
  FIELDS(Id, Name)
};

// Its id is that of the tag at this circle, in decimal digits; requests take the same as a number.
struct CircleHashTagInfo {
  Text Id;
  Ref<::VORN::HashTagInfo> HashTagInfo;
  FIELDS(Id, HashTagInfo)
};

struct CircleInfo {
  int64_t Id = 0;
  Text Name;
  Text Message;
  ::VORN::CircleType CircleType = {};
  int32_t CurrentMemberNum = 0;
  int32_t MaxMemberNum = 0;
  int32_t Level = 0;
  int64_t Exp = 0;
  CircleRequirement Requirement = {};
  // The total strength that an applicant needs; 0 or less for none.
  int64_t RequirementValue = 0;
  ::VORN::CircleKickPolicy CircleKickPolicy = {};
  // Only hour and minute count.
  std::optional<DateTime> ActiveTimeStart;
  std::optional<DateTime> ActiveTimeEnd;
  int64_t IconId = 0;
  int64_t FrameId = 0;
  List<Ref<CircleHashTagInfo>> CircleHashTags;
  FIELDS(Id, Name, Message, CircleType, CurrentMemberNum, MaxMemberNum, Level, Exp, Requirement,
         RequirementValue, CircleKickPolicy, ActiveTimeStart, ActiveTimeEnd, IconId, FrameId, CircleHashTags)
};

struct CircleMemberInfo {
  CircleRelationStatus Status = {};
  MemberHierarchy Hierarchy = {};
  Ref<::VORN::UserInfo> UserInfo;
  FIELDS(Status, Hierarchy, UserInfo)
};

}
