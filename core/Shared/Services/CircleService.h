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

// The circles that a player belongs to count among the holdings.
CONTRACT(ICircleService, CircleServiceClient,
  (EstablishAsync, Circles | Header, Ref<CircleServiceResult>(Text name)),
  (UpdateProfileAsync, Circles | Edit,
   Ref<CircleInfo>(int64_t circleId, Text message, Text announcement, CirclePlayStyle style,
                   CircleRequirement requirement, int64_t requirementValue,
                   std::optional<int32_t> startActiveHour, std::optional<int32_t> endActiveHour)),
  (UpdateActiveTimeAsync, Circles | Edit,
   Ref<CircleInfo>(int64_t circleId, int32_t startHour, int32_t startMinute, int32_t endHour,
                   int32_t endMinute)),
  (UpdateRequirementAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, CircleRequirement requirement)),
  (UpdateRequirementValueAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t requirementValue)),
  (UpdateKickPolicyAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, CircleKickPolicy policy)),
  (UpdateMessageAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, Text message)),
  (ListRecommendedCirclesAsync, Plain, List<Ref<CircleInfo>>()),
  (GetCircleAsync, Plain, Ref<CircleInfo>(int64_t circleId)),
  (GetCircleByNameAsync, MayBeNil, Ref<CircleInfo>(Text circleName)),
  (SearchCircleAsync, Plain,
   List<Ref<CircleInfo>>(bool onlyNoApplication, int64_t requirementValue, bool onlyVacancy,
                         std::optional<int32_t> startHour, std::optional<int32_t> startMinute,
                         std::optional<int32_t> endHour, std::optional<int32_t> endMinute)),
  (ListUserCircleAsync, Plain, List<Ref<CircleMemberInfo>>(int64_t circleId, CircleRelationStatus status)),
  (ListCircleAsync, Circles | Reads, List<Ref<CircleInfo>>(CircleRelationStatus status)),
  (ApplyAsync, Circles | Header, Ref<CircleApplyResult>(int64_t circleId)),
  (AcceptApplicationAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (RefuseApplicationAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (InviteAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (AcceptInviteAsync, Circles | Header, Ref<CircleWithStaminaInfo>(int64_t circleId)),
  (RefuseInviteAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId)),
  (BanAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (LiftBanAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (WithdrawalAsync, Circles | Header | MayBeNil, Ref<CircleInfo>(int64_t circleId)),
  (KickAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t targetUserId)),
  (ElevateHierarchyAsync, Plain,
   Ref<CircleMemberInfo>(int64_t circleId, int64_t targetUserId, MemberHierarchy hierarchy)),
  (CreateHashTagAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, Text tagName)),
  (UpdateHashTagAsync, Circles | Edit,
   Ref<CircleInfo>(int64_t circleId, int64_t circleHashTagId, Text tagName)),
  (DeleteHashTagAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t circleHashTagId)),
  (GetCircleHashTagAsync, Plain, List<Ref<CircleHashTagInfo>>(int64_t circleId)),
  (GetRecommendHashTagsAsync, Plain, List<Ref<HashTagInfo>>()),
  (GetCircleFromHashTagIdAsync, Plain, List<Ref<CircleInfo>>(int64_t hashTagId)),
  (GetCircleFromHashTagNameAsync, Plain, List<Ref<CircleInfo>>(Text hashTagName)),
  (RecoverCircleStaminaAsync, Items | Header | Circles,
   Ref<CircleWithStaminaInfo>(int64_t userCircleId, List<Ref<StaminaResourceInfo>> resources)),
  (UpdateCircleIconAsync, Circles | Edit, Ref<CircleInfo>(int64_t circleId, int64_t iconId)))

}
