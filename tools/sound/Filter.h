#pragma once

#include "tools/sound/Wave.h"

namespace sound {

enum class Pass { Low, High, Band };

// Lets through what lies below, above or around a frequency in Hz.
void Filter(Track& track, Pass pass, double cut, double q = 0.7);
void Filter(Wave& wave, Pass pass, double cut, double q = 0.7);
// With a frequency for every sample.
void Filter(Track& track, Pass pass, const Track& cut, double q = 0.7);
void Filter(Wave& wave, Pass pass, const Track& cut, double q = 0.7);

// Five numbers of a filter of second order, and its memory.
struct Biquad {
  double b0, b1, b2, a1, a2;
  double z1 = 0, z2 = 0;

  static Biquad Make(Pass pass, double cut, double q);
  double operator()(double x) {
    double y = b0 * x + z1;
    z1 = b1 * x - a1 * y + z2;
    z2 = b2 * x - a2 * y;
    return y;
  }
};

}
