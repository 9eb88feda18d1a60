/*
 * Converts texts between UTF-8, UTF-16 and UTF-32, and checks, trims, splits and changes the case
 * of UTF-8. Next decodes one character and moves a byte index on, AppendUtf8 encodes one, and the
 * conversions are loops around these two. Broken input doesn't stop a conversion: it comes out as
 * U+FFFD, whether Next meets a bad byte or AppendUtf8 gets a lone surrogate.
 */
#include "base/Utf.h"

#include <algorithm>
#include <cstring>
#include <cwctype>
#include <locale.h>

namespace base {

namespace {

constexpr char32_t Replacement = 0xFFFD;

bool IsSurrogate(char32_t c) { return c >= 0xD800 && c < 0xE000; }

// Reads one character and moves on; a broken sequence is one replacement character up to where it broke.
char32_t Next(std::string_view text, std::size_t& at, bool* isBroken = nullptr) {
  auto fail = [&] {
    if (isBroken) *isBroken = true;
    return Replacement;
  };
  // Needs `at` inside the text. This byte is consumed even when it is bad, so the callers' loops
  // come to an end.
  auto first = uint8_t(text[at++]);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  // 80 to BF can't begin a character, C0 and C1 would only begin overlong ones, and F5 upwards
  // would pass U+10FFFF.
  if (first < 0xC2 || first > 0xF4) return fail();
  char32_t c = first & (0x3F >> more);
  // The second byte shows whether the sequence is overlong, a surrogate or past the last character.
  uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
  uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
  // The narrowed range holds for the second byte only; later ones may be anything from 80 to BF.
  for (; more; --more, low = 0x80, high = 0xBF) {
    // The byte that doesn't fit isn't consumed but read again as a beginning: E3 81 41 gives
    // U+FFFD and then "A".
    if (at == text.size() || uint8_t(text[at]) < low || uint8_t(text[at]) > high) return fail();
    c = c << 6 | (uint8_t(text[at++]) & 0x3F);
  }
  return c;
}

bool IsSpace(char32_t c) {
  return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 ||
         (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F ||
         c == 0x3000;
}

// The C library's own Unicode tables, whatever language the machine is set to.
locale_t UnicodeLocale() {
  static locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return locale;
}

template <class Map> std::string MapCharacters(std::string_view text, Map map) {
  std::string result;
  result.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) AppendUtf8(result, map(Next(text, at)));
  return result;
}

}

std::size_t Utf16Length(std::string_view text) {
  std::size_t length = 0;
  for (std::size_t at = 0; at < text.size();) length += Next(text, at) > 0xFFFF ? 2 : 1;
  return length;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string result;
  result.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    char32_t c = Next(text, at);
    if (c > 0xFFFF) {
      // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction: U+1F600 becomes D83D DE00.
      result += char16_t(0xD7C0 + (c >> 10));
      result += char16_t(0xDC00 + (c & 0x3FF));
    } else {
      result += char16_t(c);
    }
  }
  return result;
}

std::string ToUtf8(std::u16string_view text) {
  std::string result;
  // Enough for any text: one unit takes at most three bytes, and a pair takes four for its two.
  result.reserve(text.size() * 3);
  for (std::size_t at = 0; at < text.size(); ++at) {
    char32_t c = text[at];
    // Half a pair on its own stays as it is here, and AppendUtf8 replaces it.
    bool isPair =
        c >= 0xD800 && c < 0xDC00 && at + 1 < text.size() && text[at + 1] >= 0xDC00 && text[at + 1] < 0xE000;
    if (isPair) c = 0x10000 + ((c - 0xD800) << 10) + (text[++at] - 0xDC00);
    AppendUtf8(result, c);
  }
  return result;
}

std::u32string ToUtf32(std::string_view text) {
  std::u32string result;
  result.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) result += Next(text, at);
  return result;
}

std::string ToUtf8(std::u32string_view text) {
  std::string result;
  result.reserve(text.size() * 3);
  for (char32_t c : text) AppendUtf8(result, c);
  return result;
}

void AppendUtf8(std::string& text, char32_t character) {
  char32_t c = IsSurrogate(character) || character > 0x10FFFF ? Replacement : character;
  if (c < 0x80) {
    text += char(c);
    return;
  }
  int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  constexpr char32_t first[] = {0, 0xC0, 0xE0, 0xF0};
  // U+3042 has two more bytes: E0 | 3 gives E3, then come 81 and 82.
  text += char(first[more] | c >> (6 * more));
  while (more--) text += char(0x80 | (c >> (6 * more) & 0x3F));
}

std::string ValidUtf8(std::string_view text) {
  return MapCharacters(text, [](char32_t c) { return c; });
}

bool IsValidUtf8(std::string_view text) {
  bool isBroken = false;
  for (std::size_t at = 0; at < text.size() && !isBroken;) {
    // Eight plain letters at once: every text that comes from the server is looked at.
    uint64_t letters = 0x80;
    // With fewer than eight bytes left, the 0x80 from above stays and sends the rest through Next.
    if (text.size() - at >= 8) std::memcpy(&letters, text.data() + at, 8);
    if (letters & 0x8080'8080'8080'8080) {
      Next(text, at, &isBroken);
    } else {
      at += 8;
    }
  }
  return !isBroken;
}

std::string_view Trim(std::string_view text) {
  // `start` follows only after white space, so it stays before the first other character although
  // `at` has passed it.
  std::size_t at = 0, start = 0;
  while (at < text.size() && IsSpace(Next(text, at))) start = at;
  std::size_t end = start;
  // `end` moves behind each character that isn't white space, so spaces in the middle stay. A text
  // of nothing but white space leaves it at `start`, which gives an empty result.
  for (at = start; at < text.size();) {
    if (!IsSpace(Next(text, at))) end = at;
  }
  return text.substr(start, end - start);
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> parts;
  for (;;) {
    // An empty separator would be found at 0 forever, so the whole text is then one part. "a,,b"
    // gives "a", "" and "b", and an empty text one empty part.
    std::size_t end = separator.empty() ? std::string_view::npos : text.find(separator);
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + separator.size());
  }
}

std::string ToLower(std::string_view text) {
  return MapCharacters(text, [](char32_t c) { return char32_t(towlower_l(wint_t(c), UnicodeLocale())); });
}

std::string ToUpper(std::string_view text) {
  return MapCharacters(text, [](char32_t c) { return char32_t(towupper_l(wint_t(c), UnicodeLocale())); });
}

}
