#pragma once

// What the story list shows, built from the tables: groups, their chapters, and stories with the conditions
// that unlock them. A story's IsOpen is only the device's guess until the server's list has overwritten it.

#include <memory>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "core/Master/Stories.h"

namespace Vorn::ScenarioList {

ENUM(ScenarioType, None, Main, Character, SkinStory)
ENUM(ScenarioConditionsType, None, Level, GetCharacter, RequireItem, GetSkin)

struct ScenarioDatumBase {
  virtual ~ScenarioDatumBase() = default;
  // `isLock` becomes IsOpen. With a `datum`, its condition is taken over and decides instead.
  void SetLock(bool isLock, const ScenarioDatumBase* datum = nullptr);

  int64_t Id = 0;
  std::string Title;
  ScenarioType Type = ScenarioType::Main;
  ScenarioConditionsType ConditionsType = ScenarioConditionsType::None;
  int64_t ConditionsValue = 0, ConditionsOptionValue = 0;
  // The chapter's banner; in a character's story, a card's picture without its first two digits.
  int64_t subGroupBanner = 0;
  bool IsOpen = false, IsRead = false;
};

struct ScenarioDatum : ScenarioDatumBase {
  ScenarioDatum() = default;
  ScenarioDatum(const ScenarioObzekt::Obzekt& row, ScenarioType type);
  // For a chapter: unread, without a banner, and its condition checked again.
  ScenarioDatum FreshCopy() const;

  std::string Outline;
  int64_t GroupId = 0;
  // The chapter's number.
  int64_t SubGroup = 0;
  std::string ScenarioAsset;
};

// A group, or one of its chapters.
struct ScenarioGroupDatum : ScenarioDatumBase {
  explicit ScenarioGroupDatum(const ScenarioGroupObzekt::Obzekt& row);
  ScenarioGroupDatum(const ScenarioGroupDatum& group, int64_t subGroup);

  std::string SubTitle;
  std::vector<std::shared_ptr<ScenarioDatum>> Scenarios;
};

using DatumRef = std::shared_ptr<ScenarioDatumBase>;
using GroupRef = std::shared_ptr<ScenarioGroupDatum>;
using Groups = std::vector<GroupRef>;

struct ScenarioUtility {
  // None for any text but the exact name.
  static ScenarioType GetScenarioType(std::string_view type);
  static ScenarioConditionsType GetScenarioConditionsType(std::string_view type);
  // By the caches.
  static bool CheckConditions(ScenarioConditionsType type, int64_t value, int64_t optionValue);
  static bool CheckConditions(std::string_view type, int64_t value, int64_t optionValue);
  static bool CheckConditions(const ScenarioDatumBase& datum);
  // Explains a lock; for items it is the question whether to pay.
  static std::string ConditionsMessage(const ScenarioDatumBase& datum);
  // Why it can't be unlocked now.
  static std::string RefusalMessage(const ScenarioDatumBase& datum);
};

}
