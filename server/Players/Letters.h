#pragma once

// What players write for others to read: names, messages. Letters that nobody sees don't count as text.

#include <string_view>

#include "base/Text.h"

namespace server {

// How the sign before them is drawn. Some keyboards add one to a sign such as ☺, others don't.
constexpr char32_t TextStyle = 0xFE0E, EmojiStyle = 0xFE0F;

// Whether there is a letter to be seen: not only blanks, invisible letters, and accents without a letter.
bool IsReadable(std::string_view text);
// Whether invisible letters hide in it, outside of emoji, of which some are parts.
bool HasInvisible(std::string_view text);
// Line breaks and control characters become spaces.
base::Text OnOneLine(std::string_view text);

}
