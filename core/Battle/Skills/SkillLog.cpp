/*
 * Adds up damage by victim and then by effect, in 64 bits so that large amounts don't overflow
 * before the sum is narrowed.
 */
#include "core/Battle/Skills/SkillLog.h"

#include "core/Battle/Utility.h"

namespace Battle {

namespace {

int32_t Sum(const auto& entries, auto damage) {
  int64_t sum = 0;
  for (auto& entry : entries) sum += damage(entry);
  return ToWhole<int32_t>(double(sum));
}

}

int32_t SkillEffectLog::TotalDamage() const {
  return Sum(被害ログ, [](auto& victim) { return victim.ダメージ量; });
}

int32_t SkillLog::TotalDamage() const {
  return Sum(効果ログ, [](auto& effect) { return effect.TotalDamage(); });
}

}
