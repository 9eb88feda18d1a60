// Lists, searches and recommendations of circles. The header is answered here too; asking for it counts as a
// visit to the player's circles.

#include <algorithm>
#include <map>

#include "base/StableSort.h"
#include "base/Utf.h"
#include "server/Circles/Circles.h"
#include "server/Circles/Membership.h"
#include "server/Players/SearchForm.h"

namespace server {

using namespace VORN;

namespace {

using Infos = List<Ref<CircleInfo>>;

// What one screen of results holds, and how many chips the tag search has.
constexpr std::size_t MaxFound = 30, MaxRecommendedTags = 12;
constexpr int MinutesPerDay = 24 * 60;

bool HasVacancy(const CircleInfo& info) { return info.CurrentMemberNum < info.MaxMemberNum; }

// The circles that pass the test: those that anybody may enter first, then the larger ones.
Infos Find(const Circles& circles, const std::function<bool(const Circle&)>& test) {
  auto found = Infos::Empty();
  for (auto& circle : circles.All()) {
    if (test(circle)) found.push_back(circle.Info);
  }
  std::ranges::sort(
      found, {}, [](auto& info) { return std::tuple(info->Requirement, -info->CurrentMemberNum, info->Id); });
  if (found.size() > MaxFound) found.resize(MaxFound);
  return found;
}

Infos FindByTag(const Circles& circles, const std::function<bool(const HashTagInfo&)>& test) {
  return Find(circles, [&](const Circle& circle) {
    return std::ranges::any_of(circle.Info->CircleHashTags,
                               [&](auto& tag) { return test(*tag->HashTagInfo); });
  });
}

std::string TagForm(std::string_view name) { return SearchForm(CircleTags::WithoutSign(name)); }

// The circles with that tag; if there are none, those with a tag of which it is a part.
Infos FindByTagName(const Circles& circles, std::string_view typed) {
  auto wanted = TagForm(typed);
  if (wanted.empty()) return Infos::Empty();
  auto found = FindByTag(circles, [&](auto& tag) { return TagForm(tag.Name) == wanted; });
  if (!found.empty()) return found;
  return FindByTag(circles, [&](auto& tag) { return TagForm(tag.Name).find(wanted) != std::string::npos; });
}

// Absent when no circle has that name. One that is written just so goes before one that only looks alike.
Ref<CircleInfo> FindByName(const Circles& circles, std::string_view typed) {
  auto id = circles.FindByName(base::Trim(typed));
  if (auto circle = id ? circles.Find(*id) : std::nullopt) return circle->Info;
  auto alike = Find(circles, [form = SearchForm(typed)](const Circle& circle) {
    return SearchForm(circle.Info->Name) == form;
  });
  return alike.empty() ? nullptr : alike.front();
}

// Minutes of the day. It may run over midnight; when it ends as it begins, it is the whole day.
struct Span {
  int start = 0, end = 0;

  bool Holds(int minute) const {
    auto since = [&](int time) { return (time - start + MinutesPerDay) % MinutesPerDay; };
    return start == end || since(minute) < since(end);
  }
  bool Overlaps(const Span& other) const { return Holds(other.start) || other.Holds(start); }
};

int MinuteOf(std::optional<int32_t> hour, std::optional<int32_t> minute) {
  return std::clamp(hour.value_or(0), 0, 23) * 60 + std::clamp(minute.value_or(0), 0, 59);
}

Span ActiveSpan(const CircleInfo& info) {
  if (!info.ActiveTimeStart || !info.ActiveTimeEnd) return {};
  return {MinuteOf(info.ActiveTimeStart->Hour(), info.ActiveTimeStart->Minute()),
          MinuteOf(info.ActiveTimeEnd->Hour(), info.ActiveTimeEnd->Minute())};
}

// The most used first.
List<Ref<HashTagInfo>> PopularTags(const Circles& circles) {
  auto tags = List<Ref<HashTagInfo>>::Empty();
  std::map<std::string, int> uses;
  for (auto& circle : circles.All()) {
    for (auto& tag : circle.Info->CircleHashTags) {
      if (uses[tag->HashTagInfo->Id]++ == 0) tags.push_back(tag->HashTagInfo);
    }
  }
  std::ranges::sort(tags, {}, [&](auto& tag) { return std::pair(-uses[tag->Id], tag->Name.Str()); });
  if (tags.size() > MaxRecommendedTags) tags.resize(MaxRecommendedTags);
  return tags;
}

void RegisterSearches(Services& services, const Circles& circles, const Players& players) {
  services.On(ICircleService::ListRecommendedCirclesAsync, [&](const Caller& caller) {
    auto strength = players.Get(caller.userId).Info->UserPropertyInfo->TotalStrength;
    return Find(circles, [&](const Circle& circle) {
      auto status = circle.StatusOf(caller.userId);
      return status != CircleRelationStatus::Subscribed && status != CircleRelationStatus::Baned &&
             HasVacancy(*circle.Info) && circle.Info->RequirementValue <= strength;
    });
  });
  using Number = std::optional<int32_t>;
  services.On(ICircleService::SearchCircleAsync, [&](const Caller&, bool onlyNoApplication, int64_t strength,
                                                     bool onlyVacancy, Number startHour, Number startMinute,
                                                     Number endHour, Number endMinute) {
    Span wanted{MinuteOf(startHour, startMinute), MinuteOf(endHour, endMinute)};
    return Find(circles, [&](const Circle& circle) {
      auto& info = *circle.Info;
      if (onlyNoApplication && info.Requirement != CircleRequirement::None) return false;
      if (onlyVacancy && !HasVacancy(info)) return false;
      // A negative strength leaves that condition out.
      return (strength < 0 || info.RequirementValue <= strength) && wanted.Overlaps(ActiveSpan(info));
    });
  });
  services.On(ICircleService::GetCircleByNameAsync,
              [&](const Caller&, const Text& name) { return FindByName(circles, name); });
  services.On(ICircleService::GetRecommendHashTagsAsync, [&](const Caller&) { return PopularTags(circles); });
  services.On(ICircleService::GetCircleFromHashTagIdAsync, [&](const Caller&, int64_t hashTagId) {
    return FindByTag(circles, [id = std::to_string(hashTagId)](auto& tag) { return tag.Id == id; });
  });
  services.On(ICircleService::GetCircleFromHashTagNameAsync,
              [&](const Caller&, const Text& name) { return FindByTagName(circles, name); });
}

}

void RegisterCircles(Services& services, Circles& circles, const Players& players,
                     std::function<bool(int64_t userId)> isOnline) {
  services.On(IHeaderService::GetHeaderInfoAsync, [&](const Caller& caller) -> Ref<HeaderInfo> {
    circles.NoteVisit(caller.userId);
    auto player = players.Get(caller.userId);
    return HeaderInfo{player.Info, player.Gems, circles.StaminaOf(caller.userId)};
  });

  services.On(ICircleService::ListCircleAsync, [&](const Caller& caller, CircleRelationStatus status) {
    auto list = Infos::Empty();
    if (status == CircleRelationStatus::None) return list;
    if (status != CircleRelationStatus::Subscribed) {
      return Find(circles, [&](const Circle& circle) { return circle.StatusOf(caller.userId) == status; });
    }
    for (auto& circle : circles.JoinedBy(caller.userId)) list.push_back(circle.Info);
    return list;
  });
  services.On(ICircleService::GetCircleAsync,
              [&](const Caller&, int64_t circleId) { return circles.Get(circleId).Info; });
  services.On(ICircleService::GetCircleHashTagAsync,
              [&](const Caller&, int64_t circleId) { return circles.Get(circleId).Info->CircleHashTags; });
  services.On(ICircleService::ListUserCircleAsync,
              [&, isOnline](const Caller& caller, int64_t circleId, CircleRelationStatus status) {
                // Anybody may see the members; who has applied or is banned is the circle's own affair.
                bool isPublic = status == CircleRelationStatus::Subscribed;
                auto circle = isPublic ? circles.Get(circleId) : circles.GetAsMember(circleId, caller.userId);
                auto list = List<Ref<CircleMemberInfo>>::Empty();
                std::map<base::Text, int64_t> lastSeen;
                for (auto userId : circle.UsersWith(status)) {
                  auto member = circle.FindMember(userId);
                  auto player = players.Get(userId);
                  auto login = player.LastLoginAt ? player.LastLoginAt->UnixSeconds() : 0;
                  lastSeen[player.Info->Id] = isOnline(userId) ? INT64_MAX : login;
                  list.push_back(CircleMemberInfo{status, member ? member->Hierarchy : MemberHierarchy::None,
                                                  player.Info});
                }
                // Who is there comes first, then whoever was there last. Applicants wait in a row.
                if (isPublic)
                  base::StableSortBy(list, [&](auto& member) { return -lastSeen[member->UserInfo->Id]; });
                return list;
              });
  RegisterSearches(services, circles, players);
}

}
