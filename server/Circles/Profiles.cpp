// The master's changes to a circle's profile and tags.

#include <algorithm>

#include <fmt/format.h>

#include "base/Utf.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Circles/Membership.h"
#include "server/Players/JapaneseTime.h"
#include "server/Players/Names.h"
#include "server/Possessions/Possessions.h"

namespace server {

using namespace VORN;

namespace {

constexpr std::size_t MaxMessageLength = 120, MaxTagLength = 8;

// The record keeps ids as text, so the number is turned into text before the search. The result is
// an iterator, which Rename writes through and Remove erases. An unknown id throws here, so
// neither has to check for the end of the list.
auto FindEntry(CircleInfo& circle, int64_t entryId) {
  auto found = std::ranges::find(circle.CircleHashTags, Text(std::to_string(entryId)),
                                 [](auto& entry) { return entry->Id; });
  if (found == circle.CircleHashTags.end()) throw Refusal(NotFound, "サークルタグが見つかりません。");
  return found;
}

// An enum that arrives in a call can hold a number that belongs to no enumerator; EnumName then
// gives an empty name. The value is handed back so that the check can stand inside an assignment,
// which isn't reached when it throws.
template <class E> E Known(E value) {
  if (base::EnumName(value).empty()) throw Refusal(InvalidArgument, "入力値が不正です。");
  return value;
}

Text CheckMessage(const Text& message) { return CheckPage(message, "メッセージ", MaxMessageLength); }

// The icon's id is the item's image id, not the item's own. If several items show the same image,
// one of them in the player's possession is enough.
bool OwnsIcon(const Owned& owned, int64_t iconId) {
  return std::ranges::any_of(Vorn::MasterDataCollection::FindItemsByType("CircleIcon"), [&](auto* item) {
    return item->imageId == std::to_string(iconId) && owned.QuantityOf(item->id) > 0;
  });
}

}

// Entries and tags draw from one counter. When the first tag of all is added, its entry gets 1 and
// the tag 2; the same name in a second circle then gets entry 3 and again tag 2.
int64_t CircleTags::NextId() {
  auto id = counters_.Find("hash tag").value_or(0) + 1;
  counters_.Put("hash tag", id);
  return id;
}

// Takes off one sign at most, so "##a" becomes "#a". The wide sign has several bytes in UTF-8,
// hence the cut by sign.size().
std::string_view CircleTags::WithoutSign(std::string_view typed) {
  typed = base::Trim(typed);
  for (std::string_view sign : {"#", "＃"}) {
    if (typed.starts_with(sign)) return typed.substr(sign.size());
  }
  return typed;
}

// A name has the same tag id in every circle, and the search by tag id relies on that. The entry
// being renamed is left out of the comparison, so it may be given the name that it already has.
HashTagInfo CircleTags::TagFor(const CircleInfo& circle, const Text& typedName, int64_t entryId) {
  auto name = CheckName(WithoutSign(typedName), "タグ", MaxTagLength);
  for (auto& entry : circle.CircleHashTags) {
    if (entry->HashTagInfo->Name == name && entry->Id != std::to_string(entryId)) {
      throw Refusal(AlreadyExists, "そのタグはすでに設定されています。");
    }
  }
  // Comes after the check for duplicates, so a name refused there gets no tag id.
  if (!tagIds_.Contains(name)) tagIds_.Put(name, NextId());
  return {std::to_string(*tagIds_.Find(name)), name};
}

void CircleTags::Add(CircleInfo& circle, const Text& name) {
  if (circle.CircleHashTags.size() >= MaxTags) {
    throw Refusal(ResourceExhausted, fmt::format("サークルタグは{}個まで設定できます。", MaxTags));
  }
  // The entry's id is drawn first because TagFor needs it. Being new, it matches no entry of the
  // circle, so the name is compared with all of them.
  auto entryId = NextId();
  circle.CircleHashTags.push_back(CircleHashTagInfo{std::to_string(entryId), TagFor(circle, name, entryId)});
}

void CircleTags::Rename(CircleInfo& circle, int64_t entryId, const Text& name) {
  (*FindEntry(circle, entryId))->HashTagInfo = TagFor(circle, name, entryId);
}

// Only the circle's entry goes. The name keeps its id in tagIds_, so whoever uses it later gets
// the same tag again.
void CircleTags::Remove(CircleInfo& circle, int64_t entryId) const {
  circle.CircleHashTags.erase(FindEntry(circle, entryId));
}

void RegisterCircleProfiles(World& world) {
  auto& services = world.Get<Services>();
  auto& tags = world.Get<CircleTags>();
  auto& possessions = world.Get<Possessions>();
  // `edit` gets the circle's record, the master's id and the call's other arguments.
  auto onEdit = [&services, &circles = world.Get<Circles>()](auto& method, auto edit) {
    // `edit` is captured by value because the handler outlives this call of onEdit. The role is
    // checked before `edit` runs, so a refusal there leaves the record as it was.
    services.On(method, [&circles, edit](const Caller& caller, int64_t circleId, const auto&... arguments) {
      return circles.Change(circleId, [&](Circle& circle) {
        CheckRole(circle, caller.userId, MemberHierarchy::Master);
        edit(*circle.Info, caller.userId, arguments...);
      });
    });
  };

  onEdit(ICircleService::UpdateActiveTimeAsync, [](CircleInfo& info, int64_t, int32_t startHour,
                                                   int32_t startMinute, int32_t endHour, int32_t endMinute) {
    info.ActiveTimeStart = TimeOfDay(startHour, startMinute);
    info.ActiveTimeEnd = TimeOfDay(endHour, endMinute);
  });
  onEdit(ICircleService::UpdateRequirementAsync,
         [](CircleInfo& info, int64_t, CircleRequirement requirement) {
           info.Requirement = Known(requirement);
         });
  onEdit(ICircleService::UpdateRequirementValueAsync, [](CircleInfo& info, int64_t, int64_t value) {
    info.RequirementValue = std::max<int64_t>(value, 0);
  });
  onEdit(ICircleService::UpdateKickPolicyAsync,
         [](CircleInfo& info, int64_t, CircleKickPolicy policy) { info.CircleKickPolicy = Known(policy); });
  onEdit(ICircleService::UpdateMessageAsync,
         [](CircleInfo& info, int64_t, const Text& message) { info.Message = CheckMessage(message); });
  // With 0, or with the icon that the circle already has, the record stays as it is and the
  // possessions aren't asked.
  onEdit(ICircleService::UpdateCircleIconAsync, [&](CircleInfo& info, int64_t userId, int64_t iconId) {
    // Every save sends the icon, also one that an earlier master chose. 0 chooses none.
    if (iconId == 0 || iconId == info.IconId) return;
    if (!OwnsIcon(possessions.Get(userId), iconId))
      throw Refusal(FailedPrecondition, "そのアイコンを持っていません。");
    info.IconId = iconId;
  });
  // A circle's record has no place for the announcement and the style.
  onEdit(ICircleService::UpdateProfileAsync,
         [](CircleInfo& info, int64_t, const Text& message, const Text&, CirclePlayStyle,
            CircleRequirement requirement, int64_t value, std::optional<int32_t> startHour,
            std::optional<int32_t> endHour) {
           info.Message = CheckMessage(message);
           info.Requirement = Known(requirement);
           info.RequirementValue = std::max<int64_t>(value, 0);
           // Whole hours only: 21 becomes 21:00. A missing hour clears its side, and a circle that
           // lacks either side counts as active all day in the search.
           info.ActiveTimeStart = startHour ? std::optional(TimeOfDay(*startHour, 0)) : std::nullopt;
           info.ActiveTimeEnd = endHour ? std::optional(TimeOfDay(*endHour, 0)) : std::nullopt;
         });
  onEdit(ICircleService::CreateHashTagAsync,
         [&](CircleInfo& info, int64_t, const Text& name) { tags.Add(info, name); });
  onEdit(ICircleService::UpdateHashTagAsync, [&](CircleInfo& info, int64_t, int64_t entryId,
                                                 const Text& name) { tags.Rename(info, entryId, name); });
  onEdit(ICircleService::DeleteHashTagAsync,
         [&](CircleInfo& info, int64_t, int64_t entryId) { tags.Remove(info, entryId); });
}

}
