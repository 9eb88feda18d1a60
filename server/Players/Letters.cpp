#include "server/Players/Letters.h"

#include <algorithm>

#include "base/Marks.h"
#include "base/Utf.h"

namespace server {

namespace {

constexpr char32_t Joiner = 0x200D, TextStyle = 0xFE0E, EmojiStyle = 0xFE0F, Keycap = 0x20E3,
                   WideBlank = 0x3000;

// Control characters, and what breaks a line.
bool IsControl(char32_t letter) {
  return letter < U' ' || (letter >= 0x7F && letter < 0xA0) || letter == 0x2028 || letter == 0x2029;
}

bool IsInvisible(char32_t letter) {
  constexpr std::pair<char32_t, char32_t> ranges[] = {
      {0xA0, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},     {0x61C, 0x61C},     {0x115F, 0x1160},
      {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180F},   {0x2000, 0x200F},   {0x2028, 0x202F},
      {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3164, 0x3164},   {0xFE00, 0xFE0F},   {0xFEFF, 0xFEFF},
      {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0x1BCA0, 0x1BCA3}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
  return IsControl(letter) || std::ranges::any_of(ranges, [&](auto& range) {
           return letter >= range.first && letter <= range.second;
         });
}

bool IsEmoji(char32_t letter) {
  // The rest lies among other signs.
  constexpr std::u32string_view signs = U"©®‼⁉™ℹ〰〽㊗㊙";
  return (letter >= 0x2190 && letter <= 0x2BFF) || (letter >= 0x1F000 && letter <= 0x1FAFF) ||
         signs.find(letter) != signs.npos;
}

// The joiner and the style selectors, which keyboards add by themselves, are parts of an emoji that one sees.
bool BelongsToEmoji(char32_t before, char32_t letter, char32_t after) {
  if (letter == TextStyle || letter == EmojiStyle) return IsEmoji(before) || after == Keycap;
  return letter == Joiner && (IsEmoji(before) || before == EmojiStyle) && IsEmoji(after);
}

}

bool IsReadable(std::string_view text) {
  return std::ranges::any_of(base::ToUtf32(text), [](char32_t letter) {
    return letter != U' ' && letter != WideBlank && !IsInvisible(letter) && !base::IsMark(letter);
  });
}

bool HasInvisible(std::string_view text) {
  auto letters = U' ' + base::ToUtf32(text) + U' ';
  for (std::size_t i = 1; i + 1 < letters.size(); ++i) {
    if (IsInvisible(letters[i]) && !BelongsToEmoji(letters[i - 1], letters[i], letters[i + 1])) return true;
  }
  return false;
}

base::Text OnOneLine(std::string_view text) {
  auto letters = base::ToUtf32(text);
  std::ranges::replace_if(letters, IsControl, U' ');
  return base::ToUtf8(letters);
}

}
