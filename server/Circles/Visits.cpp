// What becomes of a circle's members who stay away.

#include <algorithm>

#include "base/Clock.h"
#include "server/Circles/Circles.h"

namespace server {

using namespace VORN;
using base::TimeSpan;

namespace {

// When nobody at all has come for longer, the rest isn't counted as absence. Else the first who comes back
// would put out all others, and so would a clock that has run ahead.
constexpr auto MostPause = TimeSpan::FromDays(7);

void PassOverPause(Circle& circle, base::DateTime now) {
  auto lastVisit =
      *std::ranges::max(circle.Members, {}, [](auto& one) { return *one->VisitedAt; })->VisitedAt;
  auto excess = now - lastVisit - MostPause;
  if (excess <= TimeSpan{}) return;
  for (auto& member : circle.Members) member->VisitedAt = *member->VisitedAt + excess;
}

}

void Circles::ReplaceDeletedMaster(Circle& circle) const {
  for (auto members = circle.Members; auto& member : members) {
    if (member->Hierarchy != MemberHierarchy::Master || !hasDeletedAccount(member->UserId)) continue;
    auto lastLogin = players_.Get(member->UserId).LastLoginAt.value_or(base::DateTime());
    if (base::Clock::UtcNow() - lastLogin > MostAbsence) return circle.ReplaceMaster(member->UserId);
  }
}

void Circles::NoteVisit(int64_t userId) {
  database_.Change([&] {
    auto now = base::Clock::UtcNow();
    for (auto& circle : JoinedBy(userId)) {
      bool isChanged = false;
      for (auto& member : circle.Members) isChanged |= member->CorrectTimes();
      bool isFirstToday = now - *circle.Self->VisitedAt >= TimeSpan::FromDays(1);
      if (isFirstToday) {
        PassOverPause(circle, now);
        circle.Self->VisitedAt = now;
        ReplaceDeletedMaster(circle);
      }
      if (isChanged || isFirstToday) circles_.Put(circle.Info->Id, circle);
      if (!isFirstToday || circle.Info->CircleKickPolicy != CircleKickPolicy::Auto) continue;
      for (auto& member : circle.Members) {
        if (member->Hierarchy != MemberHierarchy::Master && now - *member->VisitedAt > MostAbsence)
          Leave(circle.Info->Id, member->UserId, CircleRelationStatus::Unsubscribed);
      }
    }
  });
}

}
