/*
 * Holds two bounds and draws a random number between them; a range made from a single value has
 * equal bounds.
 */
#pragma once

#include "base/Random.h"

namespace Vorn {

// A range of numbers to pick from.
struct MinMax {
  float min = 0, max = 0;

  constexpr MinMax() = default;
  constexpr explicit MinMax(float value) : min(value), max(value) {}
  constexpr MinMax(float low, float high) : min(low), max(high) {}
  static const MinMax zero, one, ten, hundred;

  float randomValue() const { return base::Random::Between(min, max); }
};

// Defined out here because the type must be complete before a constexpr object of it can be made.
inline constexpr MinMax MinMax::zero{0}, MinMax::one{1}, MinMax::ten{10}, MinMax::hundred{100};

}
