#include "server/Circles/Circles.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Clock.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;

namespace {

constexpr int32_t MaxStamina = 10;
// The gauges on the players' screens count down by the same two hours.
constexpr auto StaminaInterval = base::TimeSpan::FromHours(2);

constexpr int32_t MaxMembers = 30;
constexpr const char* NewcomersCircle = "第三夜警隊";
// ちょうちん, which every circle has.
constexpr int64_t FirstIconId = 1103000101;

}

int32_t CircleMember::Stamina() const {
  auto missing = FullRecoverAt - base::Clock::UtcNow();
  if (missing.ticks <= 0) return MaxStamina;
  return MaxStamina - int32_t((missing.ticks + StaminaInterval.ticks - 1) / StaminaInterval.ticks);
}

void CircleMember::CheckStamina(int32_t amount) const {
  if (Stamina() < amount) throw Refusal(FailedPrecondition, "スタミナが足りません。");
}

CircleMember* Circle::FindMember(int64_t userId) const {
  auto found = std::ranges::find_if(Members, [&](auto& member) { return member->UserId == userId; });
  return found == Members.end() ? nullptr : &**found;
}

Circle Circles::Get(int64_t circleId) const {
  auto circle = circles_.Find(circleId);
  if (!circle) throw Refusal(NotFound, "サークルが見つかりません。");
  return *circle;
}

Circle Circles::GetAsMember(int64_t circleId, int64_t userId) const {
  auto circle = Get(circleId);
  if (!circle.FindMember(userId)) throw Refusal(PermissionDenied, "このサークルのメンバーではありません。");
  return circle;
}

List<int64_t> Circles::JoinedBy(int64_t userId) const {
  return joined_.Find(userId).value_or(List<int64_t>::Empty());
}

int64_t Circles::Found(const Text& name, CircleType type, int64_t founderId) const {
  return database_.Change([&] {
    if (names_.Contains(name)) throw Refusal(AlreadyExists, "そのサークル名はすでに使われています。");
    auto id = counters_.Find("circle").value_or(0) + 1;
    counters_.Put("circle", id);
    names_.Put(name, id);
    circles_.Put(id, {CircleInfo{.Id = id,
                                 .Name = name,
                                 .Message = "",
                                 .CircleType = type,
                                 .MaxMemberNum = MaxMembers,
                                 .Level = 1,
                                 .IconId = FirstIconId,
                                 .CircleHashTags = List<Ref<CircleHashTagInfo>>::Empty()},
                      List<Ref<CircleMember>>::Empty()});
    if (founderId) Join(id, founderId, MemberHierarchy::Master);
    return id;
  });
}

void Circles::Join(int64_t circleId, int64_t userId, MemberHierarchy hierarchy) const {
  database_.Change([&] {
    auto circle = Get(circleId);
    if (circle.FindMember(userId)) return;
    if (circle.Info->CurrentMemberNum >= circle.Info->MaxMemberNum)
      throw Refusal(ResourceExhausted, "サークルは満員です。");
    circle.Members.push_back(CircleMember{userId, hierarchy, base::Clock::UtcNow(), {}});
    circle.Info->CurrentMemberNum = int32_t(circle.Members.size());
    circles_.Put(circleId, circle);

    auto joined = JoinedBy(userId);
    joined.push_back(circleId);
    joined_.Put(userId, joined);
    players_.Change(userId, [&](Player& player) {
      player.Info->Circles.push_back(
          UserCircleInfo{circle.Info->Name, circle.Info->IconId, circle.Info->CircleType});
    });
  });
}

void Circles::Welcome(int64_t userId) const {
  database_.Change([&] {
    // When one is full, the next takes the newcomers.
    for (int number = 1;; ++number) {
      Text name = number == 1 ? NewcomersCircle : fmt::format("{}・{}班", NewcomersCircle, number);
      auto id = FindByName(name);
      if (!id) id = Found(name, CircleType::Beginner, 0);
      auto info = Get(*id).Info;
      if (info->CurrentMemberNum < info->MaxMemberNum) return Join(*id, userId, MemberHierarchy::Member);
    }
  });
}

void Circles::SpendStamina(int64_t circleId, int64_t userId, int32_t amount) const {
  database_.Change([&] {
    auto circle = GetAsMember(circleId, userId);
    auto& member = *circle.FindMember(userId);
    member.CheckStamina(amount);
    auto now = base::Clock::UtcNow();
    auto since = std::max(member.FullRecoverAt, now);
    member.FullRecoverAt = since + base::TimeSpan{StaminaInterval.ticks * amount};
    member.LastUseStaminaAt = now;
    circles_.Put(circleId, circle);
  });
}

void Circles::RestoreStamina(int64_t circleId, int64_t userId, int32_t amount) const {
  database_.Change([&] {
    auto circle = Get(circleId);
    auto* member = circle.FindMember(userId);
    if (!member) return;
    auto sooner = member->FullRecoverAt - base::TimeSpan{StaminaInterval.ticks * amount};
    member->FullRecoverAt = std::max(sooner, base::Clock::UtcNow());
    circles_.Put(circleId, circle);
  });
}

List<Ref<CircleStaminaInfo>> Circles::StaminaOf(int64_t userId) const {
  auto all = List<Ref<CircleStaminaInfo>>::Empty();
  for (auto id : JoinedBy(userId)) {
    auto circle = Get(id);
    auto& member = *circle.FindMember(userId);
    CircleStaminaInfo info{.CircleId = id,
                           .Stamina = member.Stamina(),
                           .FullRecoverAt = InJapan(member.FullRecoverAt),
                           .ShareGachaInfoList = List<Ref<ShareGachaInfo>>::Empty()};
    if (member.LastUseStaminaAt) info.LastUseStaminaAt = InJapan(*member.LastUseStaminaAt);
    all.push_back(info);
  }
  return all;
}

void RegisterCircles(Services& services, const Circles& circles, const Players& players) {
  services.On(IHeaderService::GetHeaderInfoAsync, [&](const Caller& caller) -> Ref<HeaderInfo> {
    auto player = players.Get(caller.userId);
    return HeaderInfo{player.Info, player.Gems, circles.StaminaOf(caller.userId)};
  });

  services.On(ICircleService::ListCircleAsync, [&](const Caller& caller, CircleRelationStatus status) {
    auto list = List<Ref<CircleInfo>>::Empty();
    // Players are members at once: nobody waits, is invited or banned.
    if (status != CircleRelationStatus::Subscribed) return list;
    for (auto id : circles.JoinedBy(caller.userId)) list.push_back(circles.Get(id).Info);
    return list;
  });
  services.On(ICircleService::GetCircleAsync,
              [&](const Caller&, int64_t circleId) { return circles.Get(circleId).Info; });
  services.On(ICircleService::GetCircleByNameAsync, [&](const Caller&, const Text& name) {
    return circles.Get(circles.FindByName(name).value_or(0)).Info;
  });
  services.On(
      ICircleService::ListUserCircleAsync, [&](const Caller&, int64_t circleId, CircleRelationStatus status) {
        auto list = List<Ref<CircleMemberInfo>>::Empty();
        auto circle = circles.Get(circleId);
        if (status != CircleRelationStatus::Subscribed) return list;
        for (auto& member : circle.Members)
          list.push_back(CircleMemberInfo{status, member->Hierarchy, players.Get(member->UserId).Info});
        return list;
      });
}

}
