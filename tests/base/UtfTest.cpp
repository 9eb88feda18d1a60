/*
 * Conversions between UTF-8, UTF-16 and UTF-32 are checked here, with the mending of broken input
 * and the text helpers on characters outside ASCII.
 */
#include "base/Utf.h"

#include <gtest/gtest.h>

using namespace base;

namespace {

// One unit each for the first three characters and a surrogate pair for the last: 1 + 1 + 1 + 2 =
// 5.
TEST(Utf, CountsUtf16Units) { EXPECT_EQ(Utf16Length("aé名🎮"), 5u); }

TEST(Utf, ConvertsAndMendsWhatIsBroken) {
  EXPECT_EQ(ToUtf16("名🎮"), u"名🎮");
  EXPECT_EQ(ToUtf8(u"名🎮"), "名🎮");
  EXPECT_EQ(ToUtf8(std::u16string_view(u"🎮").substr(0, 1)), "\uFFFD");
  EXPECT_EQ(ToUtf8(ToUtf32("aé名🎮")), "aé名🎮");
  // A proper beginning that is cut short becomes one U+FFFD as a whole. Bytes that can't form a
  // character, such as those above U+10FFFF in the last case, are replaced one by one.
  struct {
    const char *text, *mended;
  } cases[] = {
      {"\x80", "\uFFFD"},                     // no beginning
      {"\xE5\x90", "\uFFFD"},                 // cut off
      {"\xE5\x90z", "\uFFFDz"},               // broken off
      {"\xC0\xAF", "\uFFFD\uFFFD"},           // overlong
      {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"}, // half a surrogate pair
      {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},
  };
  for (auto& [text, mended] : cases) {
    EXPECT_FALSE(IsValidUtf8(text));
    EXPECT_EQ(ValidUtf8(text), mended);
  }
  EXPECT_TRUE(IsValidUtf8("名\uFFFD"));
}

TEST(Utf, TrimsSplitsAndChangesCase) {
  EXPECT_EQ(Trim("　 \t名 前\r\n"), "名 前");
  EXPECT_EQ(Trim("　"), "");
  EXPECT_EQ(Split("a,,b,", ","), (std::vector<std::string>{"a", "", "b", ""}));
  // An empty text still has one part, the empty one.
  EXPECT_EQ(Split("", ","), std::vector<std::string>{""});
  EXPECT_EQ(ToLower("ABCÉΣЖＡ名"), "abcéσжａ名");
  // ß has no single capital letter, so it stays.
  EXPECT_EQ(ToUpper("abcéσжａß"), "ABCÉΣЖＡß");
}

}
