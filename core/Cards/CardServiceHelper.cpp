#include "core/Cards/CardServiceHelper.h"

#include <cmath>
#include <numeric>

#include "core/Cards/WholeNumber.h"

namespace Vorn {

int32_t CardServiceHelper::CalcCurrentValue(int32_t currentLevel, int32_t growthKind, int32_t minLevel,
                                            int32_t maxLevel, int32_t minValue, int32_t maxValue,
                                            int32_t levelMaxBonus) {
  if (currentLevel == minLevel) return minValue;
  if (currentLevel == maxLevel) return ToWhole<int32_t>(double(maxValue) + levelMaxBonus);
  if (growthKind < 1 || growthKind > 3) return -1;
  if (minLevel == maxLevel) return minValue;
  double span = double(maxLevel) - minLevel, growth = double(maxValue) - minValue;
  double done = double(currentLevel) - minLevel, left = double(currentLevel) - maxLevel;
  if (growthKind == 1) return ToWhole<int32_t>(done * growth / span + minValue);
  if (growthKind == 2) return ToWhole<int32_t>((done / span) * (done / span) * growth + minValue);
  return ToWhole<int32_t>((left / -span) * (left / -span) * -growth + maxValue);
}

int64_t CardServiceHelper::CalcStrength(int32_t attack, int32_t attackCoolTick, int32_t maxHP,
                                        int32_t defense, int32_t forceDefense,
                                        std::span<const int32_t> skillLevels) {
  double base = attackCoolTick ? attack * 1000.0 / attackCoolTick * 5 : 0;
  base = base + maxHP + 3 * (double(forceDefense) + defense);
  double multiplier = 1;
  for (int32_t level : skillLevels) multiplier = (level * 0.01 + 1.04) * multiplier;
  return ToWhole<int64_t>(base * multiplier);
}

int32_t CardServiceHelper::CalcCostToEnhance(int32_t level, int64_t exp) {
  float price = (float(level) / 100 + 1) * float(exp / 10);
  return ToWhole<int32_t>(std::round(double(price)));
}

int32_t CardServiceHelper::CalcCostToEnhance(int32_t level, std::span<const int64_t> exps) {
  return CalcCostToEnhance(level, std::accumulate(exps.begin(), exps.end(), int64_t(0)));
}

}
