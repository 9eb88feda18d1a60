#pragma once

// A skill's strength at a level, and what it takes to raise it. Active and passive skills live in two tables
// with the same columns; a SkillInfo tells which one is meant.

#include <optional>

#include "core/Cards/CardServiceHelper.h"
#include "core/Cards/CharacterParameter.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

class SkillUtility {
public:
  using SkillInfo = VORN::SkillInfo;

  // The strength of one effect of a row: minValue at level 1, maxValue at the row's maxLevel.
  template <class Row>
  static int32_t CalcSkillEffectValue(const Row* master, int32_t level, int32_t minValue, int32_t maxValue) {
    if (!master) return 0;
    return CardServiceHelper::CalcCurrentValue(level, 1, 1, master->maxLevel, minValue, maxValue, 0);
  }

  static base::Text GetSkillName(const SkillInfo& info);
  static base::Text GetActiveSkillName(int64_t id);
  static base::Text GetPassiveSkillName(int64_t id);
  static int32_t GetMaxLevel(const SkillInfo& info);
  static int32_t GetActiveSkillMaxLevel(int64_t id);
  static int32_t GetPassiveSkillMaxLevel(int64_t id);
  static int64_t GetLevelUpRecipeGroupId(const SkillInfo& info);
  static int64_t GetActiveSkillLevelUpRecipeGroupId(int64_t id);
  static int64_t GetPassiveSkillLevelUpRecipeGroupId(int64_t id);

  // What it takes to raise the skill from `level`; none when no recipe tells.
  static std::optional<GrowthCost> GetEnhanceResources(const SkillInfo& info, int32_t level);
};

}
