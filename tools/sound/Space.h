#pragma once

#include "tools/sound/Wave.h"

namespace sound {

// The room's answer alone, of sound in stereo; it fades within so many seconds.
Wave Reverb(const Wave& wave, double seconds);
// Repeats that come from the left and the right in turn, each darker than the last.
Wave Echo(const Wave& wave, double gap);
// Makes one voice many. The turns of its delays fit into a loop of so many samples, so that its seam stays
// closed.
Wave Chorus(const Wave& wave, double amount, double loop);

}
