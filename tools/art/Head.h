#pragma once

// Heads. One drawing looks left, ahead and right: the face is bent sideways in the middle while the skull
// keeps its outline, which reads as a turn. The fringe's shadow on the brow, 15 below the fringe itself, does
// more for a face than any other line.

#include "tools/art/Fighter.h"

namespace art {

// Face, ear, mask and front hair, the face's middle at 0 0.
std::string FrontHead(Brush& brush, const FighterLook& look, Expression expression, double gaze);

struct BackHair {
  std::string mass; // long hair that hangs over the back
  std::string skull;
};
BackHair BackHead(Brush& brush, const FighterLook& look);

}
