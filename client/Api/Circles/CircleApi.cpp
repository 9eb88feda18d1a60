#include "client/Api/Circles/CircleApi.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/CircleService.h"

namespace Vorn {

using Call = CircleApi::Call;
using Done = CircleApi::Done;
using Fail = CircleApi::Fail;
using Service = VORN::ICircleService;
using VORN::CircleRelationStatus;

namespace {

// One call: `keep` updates the cache, then `done` gets the reply.
template <class Reply, class Method, class... Args>
Call Ask(std::function<void(const Reply&)> keep, Callback<Reply> done, Fail fail, Method method,
         Args... args) {
  auto result = co_await WebApi::CallService(WebApi::Call(method, args...));
  if (!result.IsSuccess()) {
    if (fail) fail();
    co_return;
  }
  if (keep) keep(result.Response);
  if (done) done(result.Response);
}

// The player's own list gets the new record too: a circle picked from there must not bring old values back.
void Select(const CircleRef& info) {
  Delivery::Circle::SetSelectCircleInfo(info);
  auto own = Delivery::Circle::SubscribedCircles();
  for (auto& circle : own) {
    if (info && circle->Id == info->Id) circle = info;
  }
  Delivery::Circle::SetSubscribedCircles(std::move(own));
}

void SelectAndLog(const CircleRef& info) {
  Select(info);
  CircleApi::OutputDebugLogCircleInfo(info);
}

void LogEach(const CircleApi::Circles& circles) {
  for (auto& circle : circles) CircleApi::OutputDebugLogCircleInfo(circle);
}

Callback<CircleRef> WithoutReply(Done done) {
  if (!done) return nullptr;
  return [done = std::move(done)](auto&) { done(); };
}

// A call that changes a circle and answers with the circle as it now is.
Call Change(Done done, Fail fail, auto method, auto... args) {
  return Ask<CircleRef>(SelectAndLog, WithoutReply(std::move(done)), std::move(fail), method, args...);
}

Call RefreshMemberships(Callback<CircleApi::Circles> onList, Fail fail) {
  co_await CircleApi::ListCircle(CircleRelationStatus::Subscribed, onList, fail);
  co_await WebApi::GetHeader([](auto&) {}, fail);
}

std::string TimeText(const std::optional<base::DateTime>& time) { return time ? base::ToText(*time) : ""; }

}

Call CircleApi::Establish(base::Text name, Callback<CircleRef> done, Fail fail) {
  auto result = co_await WebApi::CallService(WebApi::Call(Service::EstablishAsync, name));
  if (!result.IsSuccess()) co_return fail();
  SelectAndLog(result.Response->CircleInfo);
  co_await RefreshMemberships(nullptr, fail);
  if (done) done(result.Response->CircleInfo);
}

Call CircleApi::Apply(int64_t circleId, Done done, Fail fail) {
  auto result = co_await WebApi::CallService(WebApi::Call(Service::ApplyAsync, circleId));
  if (!result.IsSuccess()) co_return fail();
  if (result.Response->CircleInfo->Requirement == VORN::CircleRequirement::None) {
    SelectAndLog(result.Response->CircleInfo);
    co_await RefreshMemberships(nullptr, fail);
  }
  if (done) done();
}

Call CircleApi::Withdrawal(int64_t circleId, Done done, Fail fail) {
  auto result = co_await WebApi::CallService(WebApi::Call(Service::WithdrawalAsync, circleId));
  if (!result.IsSuccess()) co_return fail();
  OutputDebugLogCircleInfo(result.Response);
  auto onList = [circleId](const Circles& remaining) {
    if (remaining.empty()) return Select(nullptr);
    auto& selected = Delivery::Circle::SelectCircle();
    if (selected && selected->Id == circleId) Select(remaining.front());
  };
  co_await RefreshMemberships(onList, fail);
  if (done) done();
}

Call CircleApi::UpdateProfile(CircleUpdateInfo info, Done done, Fail fail) {
  bool isSuccess = true;
  Fail failed = [&isSuccess] { isSuccess = false; };
  int64_t id = info.CircleId;
  co_await UpdateActiveTimeAsync(id, info.StartActiveHour.value(), 0, info.EndActiveHour.value(), 0, nullptr,
                                 failed);
  co_await UpdateRequirementAsync(id, info.Requirement, nullptr, failed);
  co_await UpdateRequirementValueAsync(id, info.RequirementValue, nullptr, failed);
  co_await UpdateKickPolicyAsync(id, info.KickPolicy, nullptr, failed);
  co_await UpdateMessageAsync(id, info.Message, nullptr, failed);
  co_await UpdateCircleIcon(id, info.IconId, nullptr, failed);
  if (!isSuccess) co_return fail();
  if (done) done();
}

Call CircleApi::UpdateActiveTimeAsync(int64_t circleId, int32_t startHour, int32_t startMinute,
                                      int32_t endHour, int32_t endMinute, Done done, Fail fail) {
  return Change(done, fail, Service::UpdateActiveTimeAsync, circleId, startHour, startMinute, endHour,
                endMinute);
}

Call CircleApi::UpdateRequirementAsync(int64_t circleId, VORN::CircleRequirement requirement, Done done,
                                       Fail fail) {
  return Change(done, fail, Service::UpdateRequirementAsync, circleId, requirement);
}

Call CircleApi::UpdateRequirementValueAsync(int64_t circleId, int64_t requirementValue, Done done,
                                            Fail fail) {
  return Change(done, fail, Service::UpdateRequirementValueAsync, circleId, requirementValue);
}

Call CircleApi::UpdateKickPolicyAsync(int64_t circleId, VORN::CircleKickPolicy policy, Done done, Fail fail) {
  return Change(done, fail, Service::UpdateKickPolicyAsync, circleId, policy);
}

Call CircleApi::UpdateMessageAsync(int64_t circleId, base::Text message, Done done, Fail fail) {
  return Change(done, fail, Service::UpdateMessageAsync, circleId, message);
}

Call CircleApi::UpdateCircleIcon(int64_t circleId, int64_t iconId, Done done, Fail fail) {
  return Change(done, fail, Service::UpdateCircleIconAsync, circleId, iconId);
}

Call CircleApi::AcceptApplication(int64_t circleId, int64_t targetUserId, Done done, Fail fail) {
  return Ask<CircleRef>(Select, WithoutReply(done), fail, Service::AcceptApplicationAsync, circleId,
                        targetUserId);
}

Call CircleApi::RefuseApplication(int64_t circleId, int64_t targetUserId, Done done, Fail fail) {
  return Change(done, fail, Service::RefuseApplicationAsync, circleId, targetUserId);
}

Call CircleApi::Kick(int64_t circleId, int64_t targetUserId, Done done, Fail fail) {
  return Change(done, fail, Service::KickAsync, circleId, targetUserId);
}

Call CircleApi::Invite(int64_t circleId, int64_t targetUserId) {
  return Change(nullptr, nullptr, Service::InviteAsync, circleId, targetUserId);
}

Call CircleApi::AcceptInvite(int64_t circleId) {
  return Ask<VORN::Ref<VORN::CircleWithStaminaInfo>>([](auto& reply) { SelectAndLog(reply->CircleInfo); },
                                                     nullptr, nullptr, Service::AcceptInviteAsync, circleId);
}

Call CircleApi::RefuseInvite(int64_t circleId) {
  return Change(nullptr, nullptr, Service::RefuseInviteAsync, circleId);
}

Call CircleApi::Ban(int64_t circleId, int64_t targetUserId) {
  return Change(nullptr, nullptr, Service::BanAsync, circleId, targetUserId);
}

Call CircleApi::LiftBan(int64_t circleId, int64_t targetUserId) {
  return Change(nullptr, nullptr, Service::LiftBanAsync, circleId, targetUserId);
}

Call CircleApi::CreateHashTag(int64_t circleId, base::Text tagName, Callback<CircleRef> done, Fail fail) {
  return Ask<CircleRef>(Select, done, fail, Service::CreateHashTagAsync, circleId, tagName);
}

Call CircleApi::UpdateHashTag(int64_t circleId, int64_t circleHashTagId, base::Text tagName,
                              Callback<CircleRef> done, Fail fail) {
  return Ask<CircleRef>(Select, done, fail, Service::UpdateHashTagAsync, circleId, circleHashTagId, tagName);
}

Call CircleApi::DeleteHashTag(int64_t circleId, int64_t circleHashTagId, Callback<CircleRef> done,
                              Fail fail) {
  return Ask<CircleRef>(Select, done, fail, Service::DeleteHashTagAsync, circleId, circleHashTagId);
}

Call CircleApi::ListRecommendedCircles(Callback<Circles> done, Fail fail) {
  auto keep = [](const Circles& circles) {
    Delivery::Circle::SetRecommendedCircleInfo(circles);
    LogEach(circles);
  };
  return Ask<Circles>(keep, done, fail, Service::ListRecommendedCirclesAsync);
}

Call CircleApi::ListUserCircle(int64_t circleId, CircleRelationStatus status, Callback<CircleMemberRefs> done,
                               Fail fail) {
  auto keep = [](const CircleMemberRefs& members) {
    Delivery::Circle::SetCircleMembers(members);
    for (auto& member : members) OutputDebugLogCircleMemberInfo(member);
  };
  return Ask<CircleMemberRefs>(keep, done, fail, Service::ListUserCircleAsync, circleId, status);
}

Call CircleApi::ListCircle(CircleRelationStatus status, Callback<Circles> done, Fail fail) {
  auto keep = [status](const Circles& circles) {
    if (status == CircleRelationStatus::Subscribed) Delivery::Circle::SetSubscribedCircles(circles);
    LogEach(circles);
  };
  return Ask<Circles>(keep, done, fail, Service::ListCircleAsync, status);
}

Call CircleApi::GetCircle(int64_t circleId, Callback<Circles> done) {
  auto asList = [done](const CircleRef& circle) {
    if (done) done(Circles{circle});
  };
  return Ask<CircleRef>(OutputDebugLogCircleInfo, asList, nullptr, Service::GetCircleAsync, circleId);
}

Call CircleApi::GetCircleByName(base::Text circleName, Callback<CircleRef> done, Fail fail) {
  return Ask<CircleRef>(OutputDebugLogCircleInfo, done, fail, Service::GetCircleByNameAsync, circleName);
}

Call CircleApi::SearchCircle(CircleSearchInfo info, Callback<Circles> done, Fail fail) {
  return Ask<Circles>(LogEach, done, fail, Service::SearchCircleAsync, info.OnlyNoApplication,
                      info.RequirementValue, info.OnlyVacancy, info.StartHour, info.StartMinute, info.EndHour,
                      info.EndMinute);
}

Call CircleApi::ElevateHierarchy(int64_t circleId, int64_t targetUserId, VORN::MemberHierarchy hierarchy,
                                 Callback<CircleMemberRef> done, Fail fail) {
  return Ask<CircleMemberRef>(nullptr, done, fail, Service::ElevateHierarchyAsync, circleId, targetUserId,
                              hierarchy);
}

Call CircleApi::GetCircleHashTag(int64_t circleId, Callback<CircleHashTags> done, Fail fail) {
  return Ask<CircleHashTags>(nullptr, done, fail, Service::GetCircleHashTagAsync, circleId);
}

Call CircleApi::GetRecommendHashTags(Callback<HashTags> done, Fail fail) {
  return Ask<HashTags>(nullptr, done, fail, Service::GetRecommendHashTagsAsync);
}

Call CircleApi::GetCircleFromHashTagId(int64_t hashTagId, Callback<Circles> done, Fail fail) {
  return Ask<Circles>(nullptr, done, fail, Service::GetCircleFromHashTagIdAsync, hashTagId);
}

Call CircleApi::GetCircleFromHashTagName(base::Text hashTagName, Callback<Circles> done, Fail fail) {
  return Ask<Circles>(nullptr, done, fail, Service::GetCircleFromHashTagNameAsync, hashTagName);
}

void CircleApi::OutputDebugLogCircleInfo(const CircleRef& info) {
  if (!info) return;
  base::Log::Info(base::Format(
      "ID {0} \nName {1}\nMessage {2}\nCircleType {3}\nCurrentMemberNum {4}\nMaxMemberNum {5}\nLevel {6}\n"
      "Exp {7}\nRequirement {8}\nRequirementValue {9}\nStartActiveHour {10}\nEndActiveHour {11}",
      info->Id, info->Name, info->Message, info->CircleType, info->CurrentMemberNum, info->MaxMemberNum,
      info->Level, info->Exp, info->Requirement, info->RequirementValue, TimeText(info->ActiveTimeStart),
      TimeText(info->ActiveTimeEnd)));
}

void CircleApi::OutputDebugLogCircleMemberInfo(const CircleMemberRef& member) {
  if (!member || !member->UserInfo) return;
  auto& user = *member->UserInfo;
  base::Log::Info(
      base::Format("Status {0}\nHierarchy {1}\n↓UserInfo↓\nID {2}\nName {3}\nGender {4}\nIntroduction {5}\n"
                   "ProfileIconId {6}\nProfileIconFrameId {7}\nProfileBackgroundId {8}\n↓UserPropertyInfo↓\n",
                   member->Status, member->Hierarchy, user.Id, user.Name, user.Gender, user.Introduction,
                   user.ProfileIconId, user.ProfileIconFrameId, user.ProfileBackgroundId));
}

}
