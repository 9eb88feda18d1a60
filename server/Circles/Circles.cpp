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
  if (missing.ticks <= 0) return MaxStamina + Surplus;
  return MaxStamina - int32_t((missing.ticks + StaminaInterval.ticks - 1) / StaminaInterval.ticks);
}

void CircleMember::AddStamina(int32_t amount) {
  Surplus = std::clamp(Stamina() + amount, MaxStamina, MostStamina) - MaxStamina;
  auto sooner = FullRecoverAt - base::TimeSpan{StaminaInterval.ticks * amount};
  FullRecoverAt = std::max(sooner, base::Clock::UtcNow());
}

void CircleMember::CheckStamina(int32_t amount) const {
  if (Stamina() < amount) throw Refusal(FailedPrecondition, "スタミナが足りません。");
}

CircleMember* Circle::FindMember(int64_t userId) const {
  auto found = std::ranges::find_if(Members, [&](auto& member) { return member->UserId == userId; });
  return found == Members.end() ? nullptr : &**found;
}

CircleRelationStatus Circle::StatusOf(int64_t userId) const {
  if (FindMember(userId)) return CircleRelationStatus::Subscribed;
  auto found = std::ranges::find_if(Contacts, [&](auto& contact) { return contact->UserId == userId; });
  return found == Contacts.end() ? CircleRelationStatus::None : (*found)->Status;
}

void Circle::SetStatus(int64_t userId, CircleRelationStatus status) {
  auto found = std::ranges::find_if(Contacts, [&](auto& contact) { return contact->UserId == userId; });
  (found == Contacts.end() ? *Contacts.emplace_back(CircleContact{userId}) : **found).Status = status;
}

std::vector<int64_t> Circle::UsersWith(CircleRelationStatus status) const {
  std::vector<int64_t> userIds;
  if (status == CircleRelationStatus::Subscribed) {
    for (auto& member : Members) userIds.push_back(member->UserId);
  }
  for (auto& contact : Contacts) {
    if (contact->Status == status) userIds.push_back(contact->UserId);
  }
  return userIds;
}

std::vector<Circle> Circles::All() const {
  std::vector<Circle> all;
  for (int64_t id = 1, last = counters_.Find("circle").value_or(0); id <= last; ++id) {
    if (auto circle = circles_.Find(id)) all.push_back(std::move(*circle));
  }
  return all;
}

Ref<CircleInfo> Circles::Change(int64_t circleId, const std::function<void(Circle&)>& work) {
  return database_.Change([&] {
    auto circle = Get(circleId);
    auto iconId = circle.Info->IconId;
    work(circle);
    circle.Info->CurrentMemberNum = int32_t(circle.Members.size());
    circles_.Put(circleId, circle);
    if (circle.Info->IconId != iconId) {
      for (auto& member : circle.Members) ShowInProfile(member->UserId);
    }
    return circle.Info;
  });
}

void Circles::ShowInProfile(int64_t userId) {
  auto shown = List<Ref<UserCircleInfo>>::Empty();
  for (auto id : JoinedBy(userId)) {
    auto info = Get(id).Info;
    shown.push_back(UserCircleInfo{info->Name, info->IconId, info->CircleType});
  }
  players_.Change(userId, [&](Player& player) { player.Info->Circles = shown; });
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

int64_t Circles::Found(const Text& name, CircleType type, int64_t founderId) {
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
                      List<Ref<CircleMember>>::Empty(),
                      {}});
    if (founderId) Join(id, founderId, MemberHierarchy::Master);
    return id;
  });
}

void Circles::Join(int64_t circleId, int64_t userId, MemberHierarchy hierarchy) {
  database_.Change([&] {
    auto circle = Get(circleId);
    if (circle.FindMember(userId)) return;
    if (circle.Info->CurrentMemberNum >= circle.Info->MaxMemberNum)
      throw Refusal(ResourceExhausted, "サークルは満員です。");
    CheckRoomFor(userId);
    CircleMember member{.UserId = userId, .FullRecoverAt = base::Clock::UtcNow()};
    if (auto left = left_.Find(userId); left && !left->empty()) {
      member = *left->back();
      left->pop_back();
      left_.Put(userId, *left);
    }
    member.Hierarchy = hierarchy;
    member.VisitedAt = base::Clock::UtcNow();
    Change(circleId, [&](Circle& changed) {
      std::erase_if(changed.Contacts, [&](auto& contact) { return contact->UserId == userId; });
      changed.Members.push_back(member);
    });
    auto joined = JoinedBy(userId);
    joined.push_back(circleId);
    joined_.Put(userId, joined);
    ShowInProfile(userId);
  });
}

void Circles::CheckRoomFor(int64_t userId) const {
  if (JoinedBy(userId).size() < MaxJoined) return;
  throw Refusal(ResourceExhausted, fmt::format("参加できるサークルは{}つまでです。", MaxJoined));
}

void Circles::Leave(int64_t circleId, int64_t userId, CircleRelationStatus status) {
  database_.Change([&] {
    auto member = *GetAsMember(circleId, userId).FindMember(userId);
    auto info = Change(circleId, [&](Circle& circle) {
      auto& members = circle.Members;
      std::erase_if(members, [&](auto& other) { return other->UserId == userId; });
      circle.SetStatus(userId, status);
      if (member.Hierarchy != MemberHierarchy::Master || members.empty()) return;
      auto heir = std::ranges::find(members, MemberHierarchy::SubMaster,
                                    [](auto& other) { return other->Hierarchy; });
      (heir == members.end() ? members.front() : *heir)->Hierarchy = MemberHierarchy::Master;
    });
    if (info->CurrentMemberNum == 0) {
      names_.Remove(info->Name);
      circles_.Remove(circleId);
    }
    auto joined = JoinedBy(userId);
    std::erase(joined, circleId);
    joined_.Put(userId, joined);
    auto left = left_.Find(userId).value_or(List<Ref<CircleMember>>::Empty());
    left.push_back(member);
    left_.Put(userId, left);
    ShowInProfile(userId);
  });
}

void Circles::NoteVisit(int64_t userId) {
  database_.Change([&] {
    auto now = base::Clock::UtcNow();
    for (auto circleId : JoinedBy(userId)) {
      auto circle = Get(circleId);
      auto& visitedAt = circle.FindMember(userId)->VisitedAt;
      if (visitedAt && now - *visitedAt < base::TimeSpan::FromDays(1)) continue;
      visitedAt = now;
      for (auto& member : circle.Members) {
        if (!member->VisitedAt) member->VisitedAt = now;
      }
      circles_.Put(circleId, circle);
      if (circle.Info->CircleKickPolicy != CircleKickPolicy::Auto) continue;
      for (auto& member : circle.Members) {
        if (member->Hierarchy != MemberHierarchy::Master && now - *member->VisitedAt > MostAbsence)
          Leave(circleId, member->UserId, CircleRelationStatus::Unsubscribed);
      }
    }
  });
}

void Circles::AddExp(int64_t circleId, int64_t exp) {
  database_.Change([&] {
    if (!circles_.Contains(circleId)) return;
    Change(circleId, [&](Circle& circle) {
      auto& info = *circle.Info;
      for (info.Exp += exp; info.Exp >= info.Level * LevelExp; ++info.Level)
        info.Exp -= info.Level * LevelExp;
    });
  });
}

void Circles::Welcome(int64_t userId) {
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

void Circles::SpendStamina(int64_t circleId, int64_t userId, int32_t amount) {
  database_.Change([&] {
    auto circle = GetAsMember(circleId, userId);
    auto& member = *circle.FindMember(userId);
    member.CheckStamina(amount);
    auto now = base::Clock::UtcNow();
    auto since = std::max(member.FullRecoverAt, now);
    auto fromSurplus = std::min(amount, member.Surplus);
    member.Surplus -= fromSurplus;
    member.FullRecoverAt = since + base::TimeSpan{StaminaInterval.ticks * (amount - fromSurplus)};
    member.LastUseStaminaAt = now;
    circles_.Put(circleId, circle);
  });
}

void Circles::RestoreStamina(int64_t circleId, int64_t userId, int32_t amount) {
  database_.Change([&] {
    auto circle = Get(circleId);
    auto* member = circle.FindMember(userId);
    if (!member) return;
    member->AddStamina(amount);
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
                           .ShareGachaInfoList = shareGachasOf(id, userId)};
    if (member.LastUseStaminaAt) info.LastUseStaminaAt = InJapan(*member.LastUseStaminaAt);
    all.push_back(info);
  }
  return all;
}

}
