/*
 * Holds three tables as they stand in the master archive: the seasons, the rewards by a circle's
 * contribution, and those by a member's own. A season names both kinds of reward by group id, and
 * the reward rows carry a groupId. Nothing here joins them: a caller walks All() and compares the
 * group and the contribution range itself.
 */
#pragma once

// Raid seasons, and what a circle and its members get at their end.

#include "core/Master/Table.h"

// A time in which circles fight over the same stages.
struct SeasonObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text seasonType;
    int64_t stageGroupId = 0, seasonRewardGroupId = 0, contributionRewardGroupId = 0;
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    FIELDS(id, seasonType, stageGroupId, seasonRewardGroupId, contributionRewardGroupId, startAt, endAt,
           testStartAt, testEndAt)
    BEITABLE(.AllowMissing = true)
  };
  // LoadTable asks the archive for exactly this name. LogMissing cuts "Obzekt" off it, so a
  // missing season 7 is logged as "Season.Read id:7 not found!".
  static constexpr std::string_view Name = "SeasonObzekt";
};

// For the circles whose contribution lies in a range.
struct SeasonRewardObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    // 32 bits here but 64 in ContributionRewardObzekt. CheckRows refuses a record whose type
    // differs from the field's, so the width can change only together with the data.
    int32_t contributionStart = 0, contributionEnd = 0;
    base::Text content1Type;
    int64_t content1Id = 0;
    int32_t content1Quantity = 0;
    base::Text content2Type;
    int64_t content2Id = 0;
    int32_t content2Quantity = 0;
    base::Text content3Type;
    int64_t content3Id = 0;
    int32_t content3Quantity = 0;
    base::Text content4Type;
    int64_t content4Id = 0;
    int32_t content4Quantity = 0;
    base::Text content5Type;
    int64_t content5Id = 0;
    int32_t content5Quantity = 0;
    base::Text content6Type;
    int64_t content6Id = 0;
    int32_t content6Quantity = 0;
    base::Text content7Type;
    int64_t content7Id = 0;
    int32_t content7Quantity = 0;
    base::Text content8Type;
    int64_t content8Id = 0;
    int32_t content8Quantity = 0;
    // The eight triples keep one order, so content1Type is at place 4, counting from 0, and
    // content8Type at 4 + 7 * 3 = 25.
    FIELDS(id, groupId, contributionStart, contributionEnd, content1Type, content1Id, content1Quantity,
           content2Type, content2Id, content2Quantity, content3Type, content3Id, content3Quantity,
           content4Type, content4Id, content4Quantity, content5Type, content5Id, content5Quantity,
           content6Type, content6Id, content6Quantity, content7Type, content7Id, content7Quantity,
           content8Type, content8Id, content8Quantity)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "SeasonRewardObzekt";
};

// For a member's own contribution.
struct ContributionRewardObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    int64_t contributionStart = 0, contributionEnd = 0;
    base::Text contentType;
    int64_t contentId = 0;
    int32_t contentQuantity = 0;
    FIELDS(id, groupId, contributionStart, contributionEnd, contentType, contentId, contentQuantity)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ContributionRewardObzekt";
};

namespace Vorn {

class SeasonMaster : public MasterTable<SeasonObzekt> {};
// Select is protected, so a lookup by groupId needs a method here, as ScenarioMaster has one.
class SeasonRewardMaster : public MasterTable<SeasonRewardObzekt> {};
class ContributionRewardMaster : public MasterTable<ContributionRewardObzekt> {};

}
