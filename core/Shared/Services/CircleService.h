#pragma once

// Founding, finding, joining and running a circle, and paying for stamina in it.

#include "core/Shared/Service.h"
#include "core/Shared/Services/CircleInfo.h"

namespace VORN {

ENUM(StaminaResource, Item, Gem)

// A payment for stamina: so many of the player's stack, or so much 煌貨.
struct StaminaResourceInfo {
  StaminaResource Resource = {};
  int64_t Amount = 0;
  int64_t UserItemId = 0;
  FIELDS(Resource, Amount, UserItemId)
};

// How the player stands to the circle after applying.
struct CircleApplyResult {
  Ref<::VORN::CircleInfo> CircleInfo;
  CircleRelationStatus Status = {};
  MemberHierarchy Hierarchy = {};
  int32_t Stamina = 0;
  FIELDS(CircleInfo, Status, Hierarchy, Stamina)
};

struct CircleWithStaminaInfo {
  Ref<::VORN::CircleInfo> CircleInfo;
  int32_t Stamina = 0;
  FIELDS(CircleInfo, Stamina)
};

// The new circle, and what is left after paying for it.
struct CircleServiceResult {
  Ref<::VORN::CircleInfo> CircleInfo;
  Ref<::VORN::GemInfo> GemInfo;
  FIELDS(CircleInfo, GemInfo)
};

CONTRACT(ICircleService,
  (EstablishAsync, Ref<CircleServiceResult>(Text name)),
  (UpdateProfileAsync,
   Ref<CircleInfo>(int64_t circleId, Text message, Text announcement, CirclePlayStyle style,
                   CircleRequirement requirement, int64_t requirementValue,
                   std::optional<int32_t> startActiveHour, std::optional<int32_t> endActiveHour)),
  (UpdateActiveTimeAsync,
   Ref<CircleInfo>(int64_t circleId, int32_t startHour, int32_t startMinute, int32_t endHour,
                   int32_t endMinute)),
  (UpdateRequirementAsync, Ref<CircleInfo>(int64_t circleId, CircleRequirement requirement)),
  (UpdateRequirementValueAsync, Ref<CircleInfo>(int64_t circleId, int64_t requirementValue)),
  (UpdateKickPolicyAsync, Ref<CircleInfo>(int64_t circleId, CircleKickPolicy policy)),
  (UpdateMessageAsync, Ref<CircleInfo>(int64_t circleId, Text message)),
  (ListRecommendedCirclesAsync, List<Ref<CircleInfo>>()),
  (GetCircleAsync, Ref<CircleInfo>(int64_t circleId)),
  (GetCircleByNameAsync, Ref<CircleInfo>(Text circleName)),
  (SearchCircleAsync,
   List<Ref<CircleInfo>>(bool onlyNoApplication, int64_t requirementValue, bool onlyVacancy,
                         std::optional<int32_t> startHour, std::optional<int32_t> startMinute,
                         std::optional<int32_t> endHour, std::optional<int32_t> endMinute)),
  (ListUserCircleAsync, List<Ref<CircleMemberInfo>>(int64_t circleId, CircleRelationStatus status)),
  (ListCircleAsync, List<Ref<CircleInfo>>(CircleRelationStatus status)),
  (ApplyAsync, Ref<CircleApplyResult>(int64_t circleId)),
  (AcceptApplicationAsync, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (RefuseApplicationAsync, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (InviteAsync, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (AcceptInviteAsync, Ref<CircleWithStaminaInfo>(int64_t circleId)),
  (RefuseInviteAsync, Ref<CircleInfo>(int64_t circleId)),
  (BanAsync, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (LiftBanAsync, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (WithdrawalAsync, Ref<CircleInfo>(int64_t circleId)),
  (KickAsync, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (ElevateHierarchyAsync,
   Ref<CircleMemberInfo>(int64_t circleId, int64_t targetUserId, MemberHierarchy hierarchy)),
  (CreateHashTagAsync, Ref<CircleInfo>(int64_t circleId, Text tagName)),
  (UpdateHashTagAsync, Ref<CircleInfo>(int64_t circleId, int64_t circleHashTagId, Text tagName)),
  (DeleteHashTagAsync, Ref<CircleInfo>(int64_t circleId, int64_t circleHashTagId)),
  (GetCircleHashTagAsync, List<Ref<CircleHashTagInfo>>(int64_t circleId)),
  (GetRecommendHashTagsAsync, List<Ref<HashTagInfo>>()),
  (GetCircleFromHashTagIdAsync, List<Ref<CircleInfo>>(int64_t hashTagId)),
  (GetCircleFromHashTagNameAsync, List<Ref<CircleInfo>>(Text hashTagName)),
  (RecoverCircleStaminaAsync,
   Ref<CircleWithStaminaInfo>(int64_t userCircleId, List<Ref<StaminaResourceInfo>> resources)),
  (UpdateCircleIconAsync, Ref<CircleInfo>(int64_t circleId, int64_t iconId)))

}
