#include "engine/Draw/Clusters.h"

#include "base/Marks.h"

namespace engine {

namespace {

bool IsIn(char32_t letter, char32_t first, char32_t last) { return letter >= first && letter <= last; }

// A flag is two of them, which spell a country.
bool IsFlagLetter(char32_t letter) { return IsIn(letter, 0x1F1E6, 0x1F1FF); }

}

bool IsAttached(std::u32string_view text, std::size_t place) {
  constexpr char32_t FirstMark = 0x300;
  if (place == 0 || place >= text.size()) return false;
  char32_t letter = text[place], before = text[place - 1];
  if (before < U' ') return false;
  if (before == ZeroWidthJoiner) return true;
  if (letter < FirstMark) return false;
  if (IsFlagLetter(letter)) {
    std::size_t first = place;
    while (first > 0 && IsFlagLetter(text[first - 1])) --first;
    return (place - first) % 2 == 1;
  }
  bool isSkinTone = IsIn(letter, 0x1F3FB, 0x1F3FF), isFlagTag = IsIn(letter, 0xE0020, 0xE007F);
  bool isJoiner = letter == ZeroWidthJoiner || letter == 0x200C;
  return isJoiner || isSkinTone || isFlagTag || base::IsMark(letter);
}

}
