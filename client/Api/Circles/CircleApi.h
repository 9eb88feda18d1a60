#pragma once

// Every circle operation of the client. Each routine makes one call or a fixed sequence of calls, writes the
// reply into Delivery::Circle and calls `done`, which may be null, or `fail`. Unless noted, an operation on
// one circle makes the returned record the selected circle.

#include "client/Api/Callbacks.h"
#include "client/Api/Circles/CircleForms.h"
#include "client/Api/Circles/Delivery.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class CircleApi {
public:
  using Call = engine::Routine<>;
  using Done = std::function<void()>;
  using Fail = ErrorCallback;
  using Circles = VORN::List<CircleRef>;
  using CircleHashTags = VORN::List<VORN::Ref<VORN::CircleHashTagInfo>>;
  using HashTags = VORN::List<VORN::Ref<VORN::HashTagInfo>>;

  // These change the player's circles, and then fetch those and the header anew. When such a follow-up fails,
  // `fail` runs and `done` still follows.
  static Call Establish(base::Text name, Callback<CircleRef> done, Fail fail);
  // Changes nothing in the cache when the circle has to approve first.
  static Call Apply(int64_t circleId, Done done, Fail fail);
  // Selects the first of the remaining circles in place of the one left.
  static Call Withdrawal(int64_t circleId, Done done, Fail fail);

  // Sends the six updates below, all of them even when one fails. Both active hours must be set.
  static Call UpdateProfile(CircleUpdateInfo info, Done done, Fail fail);
  static Call UpdateActiveTimeAsync(int64_t circleId, int32_t startHour, int32_t startMinute, int32_t endHour,
                                    int32_t endMinute, Done done, Fail fail);
  static Call UpdateRequirementAsync(int64_t circleId, VORN::CircleRequirement requirement, Done done,
                                     Fail fail);
  static Call UpdateRequirementValueAsync(int64_t circleId, int64_t requirementValue, Done done, Fail fail);
  static Call UpdateKickPolicyAsync(int64_t circleId, VORN::CircleKickPolicy policy, Done done, Fail fail);
  static Call UpdateMessageAsync(int64_t circleId, base::Text message, Done done, Fail fail);
  static Call UpdateCircleIcon(int64_t circleId, int64_t iconId, Done done, Fail fail);

  static Call AcceptApplication(int64_t circleId, int64_t targetUserId, Done done, Fail fail);
  static Call RefuseApplication(int64_t circleId, int64_t targetUserId, Done done, Fail fail);
  static Call Kick(int64_t circleId, int64_t targetUserId, Done done, Fail fail);
  static Call Invite(int64_t circleId, int64_t targetUserId);
  static Call AcceptInvite(int64_t circleId);
  static Call RefuseInvite(int64_t circleId);
  static Call Ban(int64_t circleId, int64_t targetUserId);
  static Call LiftBan(int64_t circleId, int64_t targetUserId);

  static Call CreateHashTag(int64_t circleId, base::Text tagName, Callback<CircleRef> done, Fail fail);
  static Call UpdateHashTag(int64_t circleId, int64_t circleHashTagId, base::Text tagName,
                            Callback<CircleRef> done, Fail fail);
  static Call DeleteHashTag(int64_t circleId, int64_t circleHashTagId, Callback<CircleRef> done, Fail fail);

  // The cache keeps these lists: the recommendations, the users whatever their status, the joined circles.
  static Call ListRecommendedCircles(Callback<Circles> done, Fail fail);
  static Call ListUserCircle(int64_t circleId, VORN::CircleRelationStatus status,
                             Callback<CircleMemberRefs> done, Fail fail);
  static Call ListCircle(VORN::CircleRelationStatus status, Callback<Circles> done, Fail fail);

  // These leave the cache alone.
  static Call GetCircle(int64_t circleId, Callback<Circles> done);
  static Call GetCircleByName(base::Text circleName, Callback<CircleRef> done, Fail fail);
  static Call SearchCircle(CircleSearchInfo info, Callback<Circles> done, Fail fail);
  static Call ElevateHierarchy(int64_t circleId, int64_t targetUserId, VORN::MemberHierarchy hierarchy,
                               Callback<CircleMemberRef> done, Fail fail);
  static Call GetCircleHashTag(int64_t circleId, Callback<CircleHashTags> done, Fail fail);
  static Call GetRecommendHashTags(Callback<HashTags> done, Fail fail);
  static Call GetCircleFromHashTagId(int64_t hashTagId, Callback<Circles> done, Fail fail);
  static Call GetCircleFromHashTagName(base::Text hashTagName, Callback<Circles> done, Fail fail);

  // An absent record writes nothing.
  static void OutputDebugLogCircleInfo(const CircleRef& info);
  static void OutputDebugLogCircleMemberInfo(const CircleMemberRef& member);
};

}
