#pragma once

// Close-ups that slide over the battle when a skill or a combination strikes: leaning windows with an ink
// edge, cut here so that nothing is masked at run time.

#include "tools/art/Fighter.h"

namespace art {

// Eyes: a strip. Duo and Trio: windows that share the screen, first to last. Slice: thirds of one tall
// portrait.
ENUM(Closeup, Eyes, Duo0, Duo1, Trio0, Trio1, Trio2, Slice0, Slice1, Slice2)

Drawing DrawCloseup(const FighterLook& look, Closeup kind);

}
