/*
 * Stores circles by id and keeps four things in step with them: an index by name, the list of
 * circles each player is in, the memberships that have ended, and a copy in the player's profile.
 * Change rewrites an existing record: it reads the circle, runs the caller's work on it, recounts
 * the members and stores the result. Join and Leave go through it and then update the lists by
 * player and the profile, all in one database change. The list of joined circles must agree with
 * the members in the records, because JoinedBy throws on a mismatch, and the room check, the
 * profile and the stamina all read through it.
 */
#include "server/Circles/Circles.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Clock.h"
#include "core/Master/NamedRows.h"
#include "server/Players/JapaneseTime.h"
#include "server/State/RecordChange.h"

namespace server {

using namespace VORN;

namespace {

// Copied into the record at founding. Join compares with the record, so another number here leaves
// existing circles as they are.
constexpr int32_t MaxMembers = 30;
// Anybody can come and go, and every call about the circle reads its record.
constexpr std::ptrdiff_t MaxPastContacts = 100;
// Welcome looks its circles up by this name, so under a changed name it would found new ones.
constexpr const char* NewcomersCircle = "第三夜警隊";

}

// The Ref leads to the member inside this circle, so what is changed through it within
// Circles::Change is stored with the record.
Ref<CircleMember> Circle::FindMember(int64_t userId) const {
  auto found = std::ranges::find_if(Members, [&](auto& member) { return member->UserId == userId; });
  return found == Members.end() ? nullptr : *found;
}

// Members have no contact entry, so they are looked for first. Whoever is in neither list has the
// status None.
CircleRelationStatus Circle::StatusOf(int64_t userId) const {
  if (FindMember(userId)) return CircleRelationStatus::Subscribed;
  auto found = std::ranges::find_if(Contacts, [&](auto& contact) { return contact->UserId == userId; });
  return found == Contacts.end() ? CircleRelationStatus::None : (*found)->Status;
}

// The old entry goes and the new one is added at the end, so a player has one contact at most and
// the list runs from the oldest change to the latest.
void Circle::SetStatus(int64_t userId, CircleRelationStatus status) {
  std::erase_if(Contacts, [&](auto& contact) { return contact->UserId == userId; });
  Contacts.push_back(CircleContact{userId, status});
  auto isPast = [](auto& contact) {
    return contact->Status == CircleRelationStatus::Unsubscribed ||
           contact->Status == CircleRelationStatus::Cancelled;
  };
  // With 101 past contacts the excess is 1: the first one found goes and the count falls to 0,
  // which keeps the rest. Below the limit it is negative and nobody goes. Applicants, invited and
  // banned players don't count and are not dropped.
  auto excess = std::ranges::count_if(Contacts, isPast) - MaxPastContacts;
  std::erase_if(Contacts, [&](auto& contact) { return isPast(contact) && excess-- > 0; });
}

// Membership is not written down as a status, so Subscribed is answered from the member list.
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

void Circle::ReplaceMaster(int64_t masterId) {
  // The copied list shares its members with the circle, so the heir's new role shows in Members
  // too.
  auto others = Members;
  std::erase_if(others, [&](auto& member) { return member->UserId == masterId; });
  if (others.empty()) return;
  auto heir =
      std::ranges::find(others, MemberHierarchy::SubMaster, [](auto& member) { return member->Hierarchy; });
  (heir == others.end() ? others.front() : *heir)->Hierarchy = MemberHierarchy::Master;
  // The master must still be in Members here, so Leave calls this before it removes them.
  FindMember(masterId)->Hierarchy = MemberHierarchy::Member;
}

std::vector<Circle> Circles::All() const {
  return database_.Read([&] {
    auto ids = names_.All();
    // Ids are given in rising order, so this is the order of founding.
    std::ranges::sort(ids);
    std::vector<Circle> all;
    for (auto id : ids) all.push_back(Get(id));
    return all;
  });
}

// When `work` throws, the exception passes the Put below and the altered circle isn't stored.
// Callers rely on this to change first and check afterwards.
Ref<CircleInfo> Circles::Change(int64_t circleId, const std::function<void(Circle&)>& work) {
  return database_.Change([&] {
    RecordChange change("circle", circleId);
    auto circle = Get(circleId);
    auto iconId = circle.Info->IconId;
    work(circle);
    // Derived from the list here, so `work` may add or remove members without keeping count.
    circle.Info->CurrentMemberNum = int32_t(circle.Members.size());
    circles_.Put(circleId, circle);
    // Profiles hold a copy of the icon. This follows the Put because ShowInProfile reads the
    // stored record again.
    if (circle.Info->IconId != iconId) {
      for (auto& member : circle.Members) ShowInProfile(member->UserId);
    }
    return circle.Info;
  });
}

// Builds the list anew from the stored circles, so it must run after both the record and the
// player's list of circles are up to date.
void Circles::ShowInProfile(int64_t userId) {
  auto shown = List<Ref<UserCircleInfo>>::Empty();
  for (auto& circle : JoinedBy(userId)) {
    auto& info = *circle.Info;
    shown.push_back(UserCircleInfo{info.Name, info.IconId, info.CircleType});
  }
  players_.Change(userId, [&](Player& player) { player.Info->Circles = shown; });
}

Circle Circles::Get(int64_t circleId) const {
  auto circle = Find(circleId);
  if (!circle) throw Refusal(NotFound, "サークルが見つかりません。");
  return *circle;
}

JoinedCircle Circles::GetAsMember(int64_t circleId, int64_t userId) const {
  auto circle = Get(circleId);
  auto member = circle.FindMember(userId);
  if (!member) throw Refusal(PermissionDenied, "このサークルのメンバーではありません。");
  // Self is the same object as the entry in Members, so both show the same state.
  return {std::move(circle), member};
}

// One Read covers the list and the records, so no circle can be dissolved in between and make
// GetAsMember throw.
std::vector<JoinedCircle> Circles::JoinedBy(int64_t userId) const {
  return database_.Read([&] {
    std::vector<JoinedCircle> joined;
    for (auto id : joined_.Find(userId).value_or(List<int64_t>())) joined.push_back(GetAsMember(id, userId));
    return joined;
  });
}

int64_t Circles::Found(const Text& name, CircleType type, int64_t founderId) {
  return database_.Change([&] {
    if (names_.Contains(name)) throw Refusal(AlreadyExists, "そのサークル名はすでに使われています。");
    // The first circle gets 1. The counter isn't lowered when a circle is dissolved, so an id is
    // not given twice, while a name becomes free again.
    auto id = counters_.Find("circle").value_or(0) + 1;
    counters_.Put("circle", id);
    names_.Put(name, id);
    circles_.Put(id, {CircleInfo{.Id = id,
                                 .Name = name,
                                 .Message = "",
                                 .CircleType = type,
                                 .MaxMemberNum = MaxMembers,
                                 .Level = 1,
                                 .IconId = Vorn::NamedRows::NewCircleIcon,
                                 .CircleHashTags = List<Ref<CircleHashTagInfo>>::Empty()},
                      List<Ref<CircleMember>>::Empty(),
                      {}});
    // The record must be stored by now, since Join reads it. A founder of 0 leaves the circle
    // without members or master.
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
    // For a first membership: full recovery is dated now, so there is nothing to wait for.
    CircleMember member{.UserId = userId, .FullRecoverAt = base::Clock::UtcNow()};
    // The last ended membership is used up, so it serves one joining only. Whoever left A and then
    // B continues B's stamina in the next circle and A's in the one after.
    if (auto former = former_.Find(userId); former && !former->empty()) {
      member = *former->back();
      former->pop_back();
      former_.Put(userId, *former);
      member.CorrectTimes();
    }
    // A former membership brings its old role and visit along, so both are set anew.
    member.Hierarchy = hierarchy;
    member.VisitedAt = base::Clock::UtcNow();
    Change(circleId, [&](Circle& changed) {
      // A player is either a member or a contact, so the application or invitation ends here.
      std::erase_if(changed.Contacts, [&](auto& contact) { return contact->UserId == userId; });
      changed.Members.push_back(member);
    });
    auto joined = joined_.Find(userId).value_or(List<int64_t>());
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
    // A copy, taken before the member is removed, since it is kept among the former memberships
    // below.
    auto member = *GetAsMember(circleId, userId).Self;
    auto info = Change(circleId, [&](Circle& circle) {
      if (member.Hierarchy == MemberHierarchy::Master) circle.ReplaceMaster(userId);
      std::erase_if(circle.Members, [&](auto& other) { return other->UserId == userId; });
      circle.SetStatus(userId, status);
    });
    auto joined = joined_.Find(userId).value_or(List<int64_t>());
    std::erase(joined, circleId);
    joined_.Put(userId, joined);
    auto former = former_.Find(userId).value_or(List<Ref<CircleMember>>());
    former.push_back(member);
    former_.Put(userId, former);
    ShowInProfile(userId);
    for (auto& listener : left) listener(circleId, userId);
    // The count is the one that Change has just taken. A circle founded without members stays
    // until somebody has joined and the last one leaves.
    if (info->CurrentMemberNum > 0) return;
    names_.Remove(info->Name);
    circles_.Remove(circleId);
    for (auto& listener : dissolved) listener(circleId);
  });
}

void Circles::AddExp(int64_t circleId, int64_t exp) {
  database_.Change([&] {
    if (!Find(circleId)) return;
    Change(circleId, [&](Circle& circle) {
      auto& info = *circle.Info;
      // Exp holds only what was gained since the last level. At level 1 with 0, a gain of 3500
      // pays 1000 for level 2 and 2000 for level 3, and the 500 left are short of the next 3000.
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
    // Refuses strangers.
    GetAsMember(circleId, userId);
    // The member is sure to be found, because the look-up above belongs to the same change.
    Change(circleId, [&](Circle& circle) { circle.FindMember(userId)->SpendStamina(amount); });
  });
}

void Circles::RestoreStamina(int64_t circleId, int64_t userId, int32_t amount) {
  database_.Change([&] {
    auto before = Find(circleId);
    if (!before || !before->FindMember(userId)) return;
    Change(circleId, [&](Circle& circle) { circle.FindMember(userId)->AddStamina(amount); });
  });
}

List<Ref<CircleStaminaInfo>> Circles::StaminaOf(int64_t userId) const {
  auto all = List<Ref<CircleStaminaInfo>>::Empty();
  for (auto& circle : JoinedBy(userId)) {
    auto& member = *circle.Self;
    CircleStaminaInfo info{.CircleId = circle.Info->Id,
                           .Stamina = member.Stamina(),
                           .FullRecoverAt = InJapan(member.FullRecoverAt),
                           .ShareGachaInfoList = shareGachasOf(circle.Info->Id, userId)};
    // Stays unset for a member who has not spent any stamina yet.
    if (member.LastUseStaminaAt) info.LastUseStaminaAt = InJapan(*member.LastUseStaminaAt);
    all.push_back(info);
  }
  return all;
}

}
