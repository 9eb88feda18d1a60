/*
 * Shapes sound in place with second-order filters. A cutoff in Hz is clamped and turned into
 * coefficients by Make, and the samples then run through a Biquad whose memory starts at zero for
 * each track. With a moving cutoff the coefficients are swapped on the way while the memory goes
 * on.
 */
#include "tools/sound/Filter.h"

#include <algorithm>

namespace sound {

Biquad Biquad::Make(Pass pass, double cut, double q) {
  double c = std::cos(Turn * cut / Rate), alpha = std::sin(Turn * cut / Rate) / (2 * q), a0 = 1 + alpha;
  double b0 = pass == Pass::Low ? (1 - c) / 2 : pass == Pass::High ? (1 + c) / 2 : alpha;
  double b1 = pass == Pass::Low ? 1 - c : pass == Pass::High ? -1 - c : 0;
  double b2 = pass == Pass::Band ? -alpha : b0;
  return {b0 / a0, b1 / a0, b2 / a0, -2 * c / a0, (1 - alpha) / a0};
}

namespace {

double Audible(double cut) { return std::clamp(cut, 25.0, 17'000.0); }

}

void Filter(Track& track, Pass pass, double cut, double q) {
  auto filter = Biquad::Make(pass, Audible(cut), q);
  for (auto& sample : track) sample = filter(sample);
}
void Filter(Wave& wave, Pass pass, double cut, double q) {
  for (auto& track : wave) Filter(track, pass, cut, q);
}

void Filter(Track& track, Pass pass, const Track& cut, double q) {
  // The filter is made anew whenever the frequency has moved by a fortieth of an octave: no ear hears steps
  // so small.
  constexpr double Steps = 40;
  Biquad filter{};
  double made = -1, low = 0, high = 0;
  for (std::size_t i = 0; i < track.size(); ++i) {
    double now = Audible(cut[i]);
    if (made < 0 || now < low || now > high) {
      // A cutoff of 440 Hz has log2 8.781, times 40 is 351.3, so step 351: the filter is made for
      // 438 Hz and kept while the cutoff stays between 434.3 and 441.9.
      auto step = std::round(std::log2(now) * Steps);
      made = std::exp2(step / Steps);
      low = std::exp2((step - 0.5) / Steps), high = std::exp2((step + 0.5) / Steps);
      auto next = Biquad::Make(pass, made, q);
      // Without the old memory the sound would jump at each change.
      next.z1 = filter.z1, next.z2 = filter.z2;
      filter = next;
    }
    track[i] = filter(track[i]);
  }
}
void Filter(Wave& wave, Pass pass, const Track& cut, double q) {
  for (auto& track : wave) Filter(track, pass, cut, q);
}

}
