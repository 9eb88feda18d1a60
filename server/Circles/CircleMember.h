#pragma once

// A member of a circle, with the stamina that battles for that circle cost. It comes back one point at a
// time.

#include <optional>

#include "core/Shared/Services/CircleService.h"

namespace server {

struct CircleMember {
  int64_t UserId = 0;
  VORN::MemberHierarchy Hierarchy = {};
  // When the stamina is full again, which also tells how much there is now.
  VORN::DateTime FullRecoverAt;
  std::optional<VORN::DateTime> LastUseStaminaAt;
  // Points that were bought beyond those that come back by themselves; they are spent first.
  int32_t Surplus = 0;
  // When the member was last online, to within a day. Absent in what was stored before this was kept.
  std::optional<VORN::DateTime> VisitedAt;
  FIELDS(UserId, Hierarchy, FullRecoverAt, LastUseStaminaAt, Surplus, VisitedAt)

  static constexpr int32_t MostStamina = 99;

  int32_t Stamina() const;
  // Refuses when there isn't so much.
  void CheckStamina(int32_t amount) const;
  void SpendStamina(int32_t amount);
  // What would pass MostStamina is lost.
  void AddStamina(int32_t amount);
  // Brings back times that lie too far ahead: the clock was wrong when they were noted, and has been put
  // right. Returns whether there were any.
  bool CorrectTimes();
};

}
