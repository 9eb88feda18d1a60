#pragma once

// Beasts wear what the city throws away. Each is a text in content/pictures/beasts: <bone>, <part> and <mark>
// elements around the usual strokes, see Markup.h. They are dark and lit in one neon colour, so that a player
// tells friend from foe at once; the ground below their middle is the origin, and they stand some 420 units
// high.
//
// A beast says whose clips it plays (clips="wolf"): it then has that beast's bones.

#include "tools/art/Markup.h"
#include "tools/art/Puppet.h"

namespace art {

struct Beast : Puppet {
  std::string clips;
};

// Throws std::runtime_error that says what is wrong, and where in the text.
Beast ReadBeast(Brush& brush, std::string_view text, const Palette& palette = {});

// The beast at rest: 800 × 640, its foot at 400 600.
Drawing BeastPicture(const Beast& beast);

}
