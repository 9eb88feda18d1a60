#include "engine/Draw/TextLayout.h"
#include "engine/Draw/Font.h"
#include "engine/Ui/Label.h"

#include <gmock/gmock.h>

#include "base/Utf.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The lines as a reader sees them, tags and line ends left out.
std::vector<std::string> Lines(const TextLayout& layout) {
  std::vector<std::string> lines(layout.Lines().size());
  for (auto& one : layout.Characters()) {
    if (!one.isTag && one.code != '\n' && one.code != '\r') base::AppendUtf8(lines[one.line], one.code);
  }
  return lines;
}

TEST(TextLayoutTest, LinesBreakByJapaneseRules) {
  // Ten full letters a line.
  auto lines = [](std::string_view text) {
    return Lines(TextLayout(text, {.size = 20, .anchor = TextAnchor::UpperLeft}, 200));
  };
  EXPECT_THAT(lines("あいうえおかきくけこさし"), ElementsAre("あいうえおかきくけこ", "さし"));
  // A full stop, a small kana and a long vowel take the letter before them along.
  EXPECT_THAT(lines("あいうえおかきくけこ。さ"), ElementsAre("あいうえおかきくけ", "こ。さ"));
  EXPECT_THAT(lines("あいうえおかきくけシャツ"), ElementsAre("あいうえおかきくけ", "シャツ"));
  EXPECT_THAT(lines("あいうえおかきくけ「こ」"), ElementsAre("あいうえおかきくけ", "「こ」"));
  EXPECT_THAT(lines("あいうえおかきWireless"), ElementsAre("あいうえおかき", "Wireless"));
  EXPECT_THAT(lines("あいうえおかきくけ𝓥𝓸𝓻𝓷"), ElementsAre("あいうえおかきくけ", "𝓥𝓸𝓻𝓷"));
  EXPECT_THAT(lines("一\r\n二\n\n三\r四\n"), ElementsAre("一", "二", "", "三", "四", ""));
  // A word that is longer than a line is cut; blanks hang over its end.
  EXPECT_EQ(lines("WWWWWWWWWWWWWWWWWWWWWWWWWWWWWW").size(), 3);
  EXPECT_THAT(lines("あいうえおかきくけこ　さ"), ElementsAre("あいうえおかきくけこ　", "さ"));
  EXPECT_THAT(lines(""), ElementsAre(""));
  // An emoji of several characters is one letter.
  for (std::string emoji : {"👍🏽", "❤️", "🇯🇵", "👨‍👩‍👧", "🏴󠁧󠁢󠁥󠁮󠁧󠁿"})
    EXPECT_THAT(lines("あいうえおかきくけ" + emoji + "！"), ElementsAre("あいうえおかきくけ", emoji + "！"));
  // It is as wide as a kanji, so that as many fit.
  EXPECT_EQ(lines("☔⌚⏰✨⭐👾👍🏽🇯🇵👨‍👩‍👧🌸").size(), 1);
  EXPECT_EQ(lines("あ🇯🇵🇩🇪🇫🇷🇯🇵🇩🇪🇫🇷🇯🇵🇩🇪🇫🇷🇯🇵").size(), 2);
  // So is a letter with accents, unless it is longer than a line.
  std::string accents = "a";
  for (int i = 0; i < 199; ++i) accents += "ः";
  EXPECT_LT(lines(accents).size(), 20);
  // Words that must stay together part before a word does.
  EXPECT_THAT(lines("WWWWWWW\u00A0WWWWWWW"), ElementsAre("WWWWWWW\u00A0", "WWWWWWW"));
}

// No word is parted, and no syllable stands alone.
TEST(TextLayoutTest, CentredLinesAreEven) {
  auto lines = [](std::string_view text) { return Lines(TextLayout(text, {.size = 20}, 400)); };
  EXPECT_THAT(lines("サークルに加入しました。サークルルームに戻ります。"),
              ElementsAre("サークルに加入しました。", "サークルルームに戻ります。"));
  EXPECT_THAT(lines("サークルへの加入が承認されるのを待ちました。"),
              ElementsAre("サークルへの加入が", "承認されるのを待ちました。"));
  EXPECT_THAT(lines("他ユーザーからのメッセージをいち早く受け取ることができます。"),
              ElementsAre("他ユーザーからのメッセージを", "いち早く受け取ることができます。"));
  EXPECT_THAT(lines("はい\nこのメンバーをサークルの管理者にお願いしますか？"),
              ElementsAre("はい", "このメンバーをサークルの", "管理者にお願いしますか？"));
  EXPECT_THAT(lines("WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW").size(), 2);
}

// Arabic and Hebrew come from the system's fonts.
TEST(TextLayoutTest, SomeScriptsRunFromRightToLeft) {
  for (auto [text, expected] : {
           std::pair("a שלום 12 ב b", "aב12םולשb"),
           {"ש (ב) 1,234.5 ג", "ג1,234.5)ב(ש"},
           {"מה? אa", "א?המa"},
           {"ש<b>לו</b>ם\nא ", "םולשא"},
       }) {
    TextLayout layout(text, {.size = 20});
    std::vector<std::tuple<uint32_t, float, char32_t>> seen;
    for (auto& one : layout.Characters()) {
      if (one.isBlank || one.isTag) continue;
      seen.emplace_back(one.line, one.x, one.code);
      EXPECT_TRUE(one.glyph & 0xFFFF) << "a box for " << uint32_t(one.code);
    }
    std::ranges::sort(seen);
    std::u32string order;
    for (auto& [line, x, code] : seen) order += code;
    EXPECT_EQ(base::ToUtf8(order), expected);
  }
  // Brackets open to the other side.
  EXPECT_EQ(TextLayout("ש(ב)ש", {}).Characters()[1].glyph, Font::Get(800).Shape(U")")[0].glyph);
}

// What Japanese input methods offer, and players copy from elsewhere.
TEST(TextLayoutTest, FacesOfManyScriptsHaveNoBoxes) {
  for (std::u32string text : {U"(๑´•.̫•`๑)", U"(･ิω･ิ)", U"٩(ˊᗜˋ*)و", U"ʕ•ᴥ•ʔ", U"ಠ_ಠ", U"꒰ঌ໒꒱", U"୨୧"}) {
    auto letters = Font::Get(800).Shape(text);
    for (std::size_t i = 0; i < text.size(); ++i)
      EXPECT_TRUE(letters[i].glyph & 0xFFFF) << "a box for " << uint32_t(text[i]);
  }
}

TEST(TextLayoutTest, SizesAreThoseOfTheText) {
  TextStyle style{.size = 20, .lineHeight = 1.5f};
  EXPECT_EQ(TextLayout("あいう\nえ  ", style).Size(), Vec2(60, 60));
  EXPECT_EQ(TextLayout("", style).Size(), Vec2(0, 30));
  EXPECT_EQ(TextLayout("<size=40>大</size>小", style).Size(), Vec2(60, 60));
  // Measured once, the text fits into its own width.
  Vec2 size = TextLayout("Lv 34 ヴァルキリー", style).Size();
  EXPECT_EQ(TextLayout("Lv 34 ヴァルキリー", style, size.x).Lines().size(), 1);
}

TEST(TextLayoutTest, OnlyRealTagsAreMarkup) {
  auto text = [](std::string_view text, bool markup = true) {
    return Lines(TextLayout(text, {.markup = markup}))[0];
  };
  EXPECT_EQ(text("<b>強</b>い<color=#FF0000>赤</color>"), "強い赤");
  EXPECT_EQ(text("<color=red>赤", true), "赤");
  EXPECT_EQ(text("</b>1 < 2 <i <size=big> <br> <b"), "</b>1 < 2 <i <size=big> <br> <b");
  EXPECT_EQ(text("<b>" + Literal("</b><lt><size=9>") + "</b>"), "</b><lt><size=9>");
  EXPECT_EQ(text("<b>強</b>", false), "<b>強</b>");
}

TEST(TextLayoutTest, ABackslashLooksLikeAYenSign) {
  auto& font = Font::Get(800);
  EXPECT_EQ(font.Shape(U"\\600")[0].glyph, font.Shape(U"¥600")[0].glyph);
}

TEST(TextLayoutTest, SixVerticesACharacter) {
  Mesh mesh;
  auto vertices = [&](std::string_view text, TextStyle style = {.size = 20}) {
    TextLayout(text, style).Fill(mesh, {{0, 0}, {400, 100}});
    return mesh.Vertices().size() / 6.0;
  };
  EXPECT_EQ(vertices("fi AB"), 4);
  // Tags count; spaces, line ends and blanks before them don't; a wide blank within the line does.
  EXPECT_EQ(vertices("<b>A</b>"), 8);
  EXPECT_EQ(vertices("A B　C　\nD \n"), 5);
  EXPECT_EQ(vertices("<b>A</b>", {.markup = false}), 8);

  vertices("<color=#FF0000>A</color>B", {.size = 20, .colour = {0, 0, 1, 1}});
  auto& list = mesh.Vertices();
  auto isEmpty = [&](std::size_t quad) { return list[quad * 6].position == list[quad * 6 + 2].position; };
  EXPECT_TRUE(isEmpty(0));
  EXPECT_FALSE(isEmpty(15));
  EXPECT_EQ(list[15 * 6].colour, Colour32(255, 0, 0, 255));
  EXPECT_EQ(list.back().colour, Colour32(0, 0, 255, 255));
}

TEST(TextLayoutTest, AnchorsPlaceTheText) {
  struct Case {
    TextAnchor anchor;
    Vec2 start;
  };
  for (auto [anchor, start] : {Case{TextAnchor::UpperLeft, {0, 90}}, Case{TextAnchor::MiddleCenter, {80, 50}},
                               Case{TextAnchor::LowerRight, {160, 10}}}) {
    TextLayout layout("二字", {.size = 20, .lineHeight = 1, .anchor = anchor});
    EXPECT_EQ(layout.Start(layout.Lines()[0], {{0, 0}, {200, 100}}), start) << base::EnumName(anchor);
  }
}

TEST(TextLayoutTest, AFullPageIsFollowedByAnother) {
  std::vector<Mesh> meshes(12);
  std::vector<std::shared_ptr<Texture>> pages;
  for (int i = 0; i < 12; ++i) {
    std::string text;
    for (char32_t code = 0; code < 40; ++code) base::AppendUtf8(text, U'一' + char32_t(i) * 40 + code);
    pages.push_back(TextLayout(text, {.size = 150}).Fill(meshes[i], {{0, 0}, {1000, 1000}}));
    EXPECT_EQ(meshes[i].Vertices().size(), 40 * 6);
  }
  EXPECT_NE(pages.front(), pages.back());
}

}
