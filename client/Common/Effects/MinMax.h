/*
 * Keeps a low and a high bound and draws a random number between them on request; template text is
 * parsed by the engine's own range reader, whose two ends are then copied over.
 */
#pragma once

#include "base/Random.h"
#include "engine/Motion/Curve.h"

namespace Vorn {

// A range to draw random numbers from. In templates "0.8~1.4", or one number.
struct MinMax {
  float min = 0, max = 0;

  constexpr MinMax() = default;
  // One number becomes both bounds, so the range has no width.
  constexpr explicit MinMax(float value) : min(value), max(value) {}
  constexpr MinMax(float low, float high) : min(low), max(high) {}
  static const MinMax zero, one, ten, hundred;

  float randomValue() const { return base::Random::Between(min, max); }
};

inline constexpr MinMax MinMax::zero{0}, MinMax::one{1}, MinMax::ten{10}, MinMax::hundred{100};

}

template <> struct engine::FieldText<Vorn::MinMax> {
  static void Read(Vorn::MinMax& value, std::string_view text, const FieldContext& context) {
    Range range;
    FieldText<Range>::Read(range, text, context);
    value = {range.low, range.high};
  }
};
