#pragma once

#include <string_view>

#include "tools/sound/Wave.h"

namespace sound {

// A steady tone of that shape (sine, tri, soft, saw, square, pulse, reed, organ) with a pitch in Hz for every
// sample. It holds only harmonics that can be heard, so that nothing folds back. `bend` moves the phase, in
// turns, for every sample; null for none.
Track Oscillate(std::string_view shape, const Track& hertz, double phase = 0, const Track* bend = nullptr);

// A plucked string that rings for so many seconds.
Track Pluck(double hertz, std::size_t length, double ring, double bright);

}
