#pragma once

// What players write for others to read: names, messages. Letters that nobody sees don't count as text.

#include <string_view>

#include "base/Text.h"

namespace server {

// Whether there is a letter to be seen: not only blanks, invisible letters, and accents without a letter.
bool IsReadable(std::string_view text);
// Whether invisible letters hide in it, outside of emoji, of which some are parts.
bool HasInvisible(std::string_view text);
// Line breaks and control characters become spaces.
base::Text OnOneLine(std::string_view text);

}
