#pragma once

// Colours, type sizes and measures by their role, so that a screen's template names what a thing is and all
// screens look like one game. The file "theme.txt" has one line a role: `accent = #FFD23A`, `title = 50 900`.
// A role may stand for another one.

#include <map>
#include <string>
#include <string_view>

#include "engine/Core/Vectors.h"

namespace engine {

class Theme {
public:
  // Reads "theme.txt" of the built-in bundle at the first use.
  static const std::string* Find(std::string_view role);
  // White, and a line in the log, for an unknown role.
  static engine::Colour Colour(std::string_view role);
  static float Number(std::string_view role);
  // For tests. Throws std::invalid_argument with the line that can't be read.
  static void Load(std::string_view text);
};

}
