#pragma once

// What the circle screens fill in and CircleApi sends.

#include "core/Shared/Services/CircleInfo.h"

namespace Vorn {

struct CircleSearchInfo {
  bool OnlyNoApplication = false;
  // The searcher's total strength.
  int64_t RequirementValue = 0;
  bool OnlyVacancy = false;
  std::optional<int32_t> StartHour, StartMinute, EndHour, EndMinute;
};

struct CircleUpdateInfo {
  int64_t CircleId = 0;
  base::Text Message, Announcement;
  VORN::CirclePlayStyle Style = {};
  VORN::CircleRequirement Requirement = {};
  int64_t RequirementValue = 0;
  // Without them the circle keeps the times that it has.
  std::optional<int32_t> StartActiveHour, EndActiveHour;
  VORN::CircleKickPolicy KickPolicy = {};
  int64_t IconId = 0;

  // The circle as it is; without active times it is active from 0 to 23 o'clock.
  static CircleUpdateInfo CreateDefaultInfo(const VORN::CircleInfo& circle) {
    return {.CircleId = circle.Id,
            .Message = circle.Message,
            .Announcement = "",
            .Style = VORN::CirclePlayStyle::Casual,
            .Requirement = circle.Requirement,
            .RequirementValue = circle.RequirementValue,
            .StartActiveHour = circle.ActiveTimeStart ? circle.ActiveTimeStart->Hour() : 0,
            .EndActiveHour = circle.ActiveTimeEnd ? circle.ActiveTimeEnd->Hour() : 23,
            .KickPolicy = circle.CircleKickPolicy,
            .IconId = circle.IconId};
  }
};

}
