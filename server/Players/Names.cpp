#include "server/Players/Names.h"

#include <algorithm>

#include "base/Utf.h"
#include "server/Transport/Refusal.h"

namespace server {

namespace {

constexpr char32_t Joiner = 0x200D, EmojiStyle = 0xFE0F, Keycap = 0x20E3;

bool IsInvisible(char32_t letter) {
  constexpr std::pair<char32_t, char32_t> ranges[] = {
      {0, 0x1F},        {0x7F, 0xA0},     {0xAD, 0xAD},      {0x34F, 0x34F},   {0x61C, 0x61C},
      {0x115F, 0x1160}, {0x17B4, 0x17B5}, {0x180B, 0x180F},  {0x2000, 0x200F}, {0x2028, 0x202F},
      {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3164, 0x3164},  {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF},
      {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0xE0000, 0xE0FFF}};
  return std::ranges::any_of(ranges,
                             [&](auto& range) { return letter >= range.first && letter <= range.second; });
}

bool IsEmoji(char32_t letter) {
  return (letter >= 0x2190 && letter <= 0x2BFF) || (letter >= 0x1F000 && letter <= 0x1FAFF);
}

// The joiner and the style selector are parts of an emoji that one sees.
bool BelongsToEmoji(char32_t before, char32_t letter, char32_t after) {
  if (letter == EmojiStyle) return IsEmoji(before) || after == Keycap;
  return letter == Joiner && (IsEmoji(before) || before == EmojiStyle) && IsEmoji(after);
}

}

base::Text CheckName(std::string_view typed, std::string_view kind, std::size_t most) {
  base::Text name(base::Trim(typed));
  if (name.empty()) throw Refusal(InvalidArgument, fmt::format("{}を入力してください。", kind));
  auto letters = U' ' + base::ToUtf32(name) + U' ';
  for (std::size_t i = 1; i + 1 < letters.size(); ++i) {
    if (IsInvisible(letters[i]) && !BelongsToEmoji(letters[i - 1], letters[i], letters[i + 1])) {
      throw Refusal(InvalidArgument, fmt::format("{}に使えない文字が含まれています。", kind));
    }
  }
  if (base::Utf16Length(name) > most) {
    throw Refusal(InvalidArgument, fmt::format("{}は{}文字以内で入力してください。", kind, most));
  }
  return name;
}

}
