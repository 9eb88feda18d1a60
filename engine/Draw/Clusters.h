#pragma once

// Characters (code points) that are seen as one: a letter with its accents, an emoji made of several, a flag.
// Lines, carets and deletions never part them.

#include <cstddef>
#include <string_view>

namespace engine {

// Joins the emoji on both sides of it.
inline constexpr char32_t ZeroWidthJoiner = 0x200D;

// Whether the character at `place` belongs to the one before it.
bool IsAttached(std::u32string_view text, std::size_t place);

}
