#pragma once

// Formulas of card growth. Client and server both compute prices with them, so the results must be equal.

#include <cstdint>
#include <span>

namespace Vorn {

class CardServiceHelper {
public:
  // A statistic at a level: minValue at minLevel, maxValue plus the bonus at maxLevel. Between them it grows
  // by `growthKind`: 1 evenly, 2 slowly at first, 3 fast at first. Other kinds give -1.
  static int32_t CalcCurrentValue(int32_t currentLevel, int32_t growthKind, int32_t minLevel,
                                  int32_t maxLevel, int32_t minValue, int32_t maxValue,
                                  int32_t levelMaxBonus);
  // One number for how strong a card is.
  static int64_t CalcStrength(int32_t attack, int32_t attackCoolTick, int32_t maxHP, int32_t defense,
                              int32_t forceDefense, std::span<const int32_t> skillLevels);
  // The gold that it takes to feed that much experience to a card.
  static int32_t CalcCostToEnhance(int32_t level, int64_t exp);
  static int32_t CalcCostToEnhance(int32_t level, std::span<const int64_t> exps);
};

}
