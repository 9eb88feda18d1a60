#pragma once

#include <limits>

namespace Vorn {

// The rules turn fractions into whole numbers at every step, and tables may hold anything. What is no number
// becomes 0, what is too large the largest there is; the rest loses its fraction.
template <class Int> constexpr Int ToWhole(double value) {
  constexpr double limit = -double(std::numeric_limits<Int>::min());
  if (value != value) return 0;
  if (value >= limit) return std::numeric_limits<Int>::max();
  if (value < -limit) return std::numeric_limits<Int>::min();
  return Int(value);
}

}
