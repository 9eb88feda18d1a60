#pragma once

#include <limits>

namespace Vorn {

// Drops the fraction. NaN becomes 0, and a value outside the range of Int becomes the nearest end of it,
// since tables may hold any numbers.
template <class Int> constexpr Int ToWhole(double value) {
  constexpr double limit = -double(std::numeric_limits<Int>::min());
  if (value != value) return 0;
  if (value >= limit) return std::numeric_limits<Int>::max();
  if (value < -limit) return std::numeric_limits<Int>::min();
  return Int(value);
}

}
