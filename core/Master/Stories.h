#pragma once

// Stories to read, the titles that players wear, and the pages of the help.

#include "core/Master/Table.h"

// A story of several episodes.
struct ScenarioGroupObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text title, subTitle;
    base::Text type; // Main, Character or SkinStory
    // Level, GetCharacter, RequireItem or GetSkin; anything else is open to all
    base::Text conditionsType;
    int64_t conditionsValue = 0;       // the rank, or the id of what it takes
    int64_t conditionsOptionValue = 0; // how many of it
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    FIELDS(id, title, subTitle, type, conditionsType, conditionsValue, conditionsOptionValue, startAt, endAt,
           testStartAt, testEndAt)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ScenarioGroupObzekt";
};

// One episode.
struct ScenarioObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text title, outline;
    int64_t groupId = 0;
    int64_t subGroup = 0; // the number of its chapter
    int64_t subGroupBanner = 0;
    base::Text scenarioAsset;
    // Level, GetCharacter, RequireItem or GetSkin; anything else is open to all
    base::Text conditionsType;
    int64_t conditionsValue = 0;       // the rank, or the id of what it takes
    int64_t conditionsOptionValue = 0; // how many of it
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    FIELDS(id, title, outline, groupId, subGroup, subGroupBanner, scenarioAsset, conditionsType,
           conditionsValue, conditionsOptionValue, startAt, endAt, testStartAt, testEndAt)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ScenarioObzekt";
};

// A title.
struct HonorObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name, conditions;
    int64_t imageId = 0;
    FIELDS(id, name, conditions, imageId)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "HonorObzekt";
};

// One page.
struct HelpObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text category, title, mainText;
    FIELDS(id, category, title, mainText)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "HelpObzekt";
};

namespace Vorn {

class ScenarioGroupMaster : public MasterTable<ScenarioGroupObzekt> {};
class ScenarioMaster : public MasterTable<ScenarioObzekt> {
public:
  base::List<const Row*> FindScenariosByGroupId(int64_t groupId) const {
    return Select(&Row::groupId, groupId);
  }
};
class HonorMaster : public MasterTable<HonorObzekt> {
public:
  const Row* FindMasterHonor(int64_t id) const { return FindById(id); }
};
class HelpMaster : public MasterTable<HelpObzekt> {};

}
