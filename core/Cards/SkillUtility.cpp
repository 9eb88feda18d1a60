/*
 * Looks up the name, top level, recipe group and upgrade cost of active and passive skills, which
 * sit in two separate tables. OfActive and OfPassive read one column of a row, the public getters
 * by id each pick that column, and ByKind chooses between the two getters by the skill's type.
 * GetEnhanceResources builds on this: it goes from skill to recipe group, then to the recipe of
 * one level.
 */
#include "core/Cards/SkillUtility.h"

#include "base/Format.h"
#include "base/Log.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

// A column of the skill's row, or an empty value when there is none.
template <auto Column>
auto OfActive(int64_t id) -> std::remove_cvref_t<decltype(ActiveSkillMaster::Row().*Column)> {
  if (auto* row = MasterDataCollection::FindActiveSkill(id)) return row->*Column;
  // A missing row is logged but does not stop the caller, who gets 0 for a number and an empty
  // text for a name.
  base::Log::Error(base::Format("Not Found ActiveSkill Id => {0}", id));
  return {};
}

template <auto Column>
auto OfPassive(int64_t id) -> std::remove_cvref_t<decltype(PassiveSkillMaster::Row().*Column)> {
  if (auto* row = MasterDataCollection::FindPassiveSkill(id)) return row->*Column;
  base::Log::Error(base::Format("Not Found PassiveSkill Id => {0}", id));
  return {};
}

// Both getters must return the same type, since Value is deduced from the two of them. A SkillType
// other than Active or Passive yields Value() without a log entry.
template <class Value>
Value ByKind(const VORN::SkillInfo& info, Value (*active)(int64_t), Value (*passive)(int64_t)) {
  if (info.SkillType == VORN::SkillType::Active) return active(info.Id);
  if (info.SkillType == VORN::SkillType::Passive) return passive(info.Id);
  return Value();
}

}

base::Text SkillUtility::GetActiveSkillName(int64_t id) {
  return OfActive<&ActiveSkillMaster::Row::name>(id);
}
base::Text SkillUtility::GetPassiveSkillName(int64_t id) {
  return OfPassive<&PassiveSkillMaster::Row::name>(id);
}
int32_t SkillUtility::GetActiveSkillMaxLevel(int64_t id) {
  return OfActive<&ActiveSkillMaster::Row::maxLevel>(id);
}
int32_t SkillUtility::GetPassiveSkillMaxLevel(int64_t id) {
  return OfPassive<&PassiveSkillMaster::Row::maxLevel>(id);
}
int64_t SkillUtility::GetActiveSkillLevelUpRecipeGroupId(int64_t id) {
  return OfActive<&ActiveSkillMaster::Row::levelUpRecipeGroupId>(id);
}
int64_t SkillUtility::GetPassiveSkillLevelUpRecipeGroupId(int64_t id) {
  return OfPassive<&PassiveSkillMaster::Row::levelUpRecipeGroupId>(id);
}

base::Text SkillUtility::GetSkillName(const SkillInfo& info) {
  return ByKind(info, GetActiveSkillName, GetPassiveSkillName);
}
int32_t SkillUtility::GetMaxLevel(const SkillInfo& info) {
  return ByKind(info, GetActiveSkillMaxLevel, GetPassiveSkillMaxLevel);
}
int64_t SkillUtility::GetLevelUpRecipeGroupId(const SkillInfo& info) {
  return ByKind(info, GetActiveSkillLevelUpRecipeGroupId, GetPassiveSkillLevelUpRecipeGroupId);
}

std::optional<GrowthCost> SkillUtility::GetEnhanceResources(const SkillInfo& info, int32_t level) {
  int64_t group = GetLevelUpRecipeGroupId(info);
  auto recipes = MasterDataCollection::FindSkillLevelUpRecipesByGroupId(group);
  if (recipes.IsNull()) {
    base::Log::Error(base::Format("Not Found SkillLevelUpRecipes GroupId => {0}", group));
    return std::nullopt;
  }
  // The level must match exactly and the first match wins. With rows for levels 1, 2 and 3, level
  // 4 finds nothing, is logged and returns nullopt, which is not the same as a cost of zero.
  for (auto* recipe : recipes) {
    if (recipe->level == level) return GrowthCost::Of(*recipe);
  }
  base::Log::Error(base::Format("Not Found SkillLevelUpRecipes GroupId => {0}, Level => {1}", group, level));
  return std::nullopt;
}

}
