/*
 * Exercises the small helpers one by one: name lookup, collections, file reading, random draws,
 * line breaking, tables, path strings and the settings file. Most tests are plain input and
 * expected output. The ones that need a disk make a TestFolder or a Tracks, and where a helper
 * depends on the data folder they set that static path before calling it. Many cases pin down what
 * happens at the edge: a missing name, an empty list, a failed read, a weight of zero.
 */
#include <filesystem>
#include <set>

#include <gmock/gmock.h>

#include "base/Dictionary.h"
#include "base/Home.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Assets/FilesController.h"
#include "core/Tools/Debug/SystemParameters.h"
#include "core/Tools/Extentions.h"
#include "core/Tools/Strings.h"
#include "core/Tools/System/Uso800String.h"
#include "core/Tools/Util.h"
#include "tests/core/Tools/Tracks.h"

using namespace Vorn;
using namespace ツール;
using testing::ElementsAre;

namespace {

ENUM(Role, Fighter, Healer)

TEST(Extentions, FindsMembersByName) {
  // The lookup ignores case. With a second argument an unknown name gives that fallback; without
  // one it throws.
  EXPECT_EQ(Extentions::ToEnum<Role>("fighter"), Role::Fighter);
  EXPECT_EQ(Extentions::ToEnum("none", Role::Healer), Role::Healer);
  try {
    Extentions::ToEnum<Role>("none");
    // Reached only if nothing was thrown; FAIL also returns, so the rest of the test is skipped.
    FAIL();
  } catch (std::invalid_argument& error) {
    EXPECT_THAT(error.what(), testing::EndsWith("Role に none が無い"));
  }
  // 0.5 × 255 is 127.5 and is cut to 127, which is 7F; rounding would give 80.
  EXPECT_EQ(Extentions::ToRGB(1, 0.5f, 0), "#FF7F00");
}

TEST(Extentions, CollectionsAndFiles) {
  std::set<int> set{1};
  // The set already holds 1, so adding 1 and 2 leaves two members. A repeated key in a map is
  // refused instead, even with another value.
  Extentions::AddRange(set, std::vector{1, 2});
  EXPECT_EQ(set.size(), 2u);
  base::Dictionary<int, int> map;
  Extentions::AddRange(map, std::vector{std::pair(1, 2)});
  EXPECT_THROW(Extentions::AddRange(map, std::vector{std::pair(1, 3)}), std::invalid_argument);
  EXPECT_FALSE(Extentions::IsEmpty(map));
  TestFolder folder;
  auto path = folder / "file";
  base::ReplaceFile(path, std::string_view("ab"));
  EXPECT_THAT(Extentions::ReadFileToArray(path), ElementsAre('a', 'b'));
  EXPECT_EQ(ﾌｧｲﾙｽﾞｺﾝﾄﾛーﾗー::全部(path).ToString(), "ab");
  // Once the file is gone the two readers differ: one returns a null list, the other throws.
  Extentions::HyperDelete(path);
  EXPECT_TRUE(Extentions::ReadFileToArray(path).IsNull());
  EXPECT_THROW(ﾌｧｲﾙｽﾞｺﾝﾄﾛーﾗー::全部(path), base::FileNotFoundException);
  Extentions::HyperDelete(folder.Path());
  EXPECT_TRUE(Extentions::IsEmpty(folder.Path())) << "a folder is no file, and stays";
}

// The native library's streams answer a failure with a negative count.
TEST(WholeStreams, AFailedReadIsNotTheEnd) {
  // A loop that stops at any count below one would take -1 for the end and return an empty result,
  // hiding the failure.
  struct Failing : base::MemoryStream {
    int64_t Read(std::span<uint8_t>) override { return -1; }
  } stream;
  EXPECT_THROW(Util::ReadFileToArray(stream), base::IOException);
  EXPECT_THROW(BeitLeader::BeitReader{stream}, base::IOException);
  EXPECT_THROW(Plist::いに().Load(stream), base::IOException);
  EXPECT_FALSE(stream.CanRead()) << "the settings file closes its stream all the same";
  TestFolder folder;
  // On Linux a folder can be opened for reading and only the read itself fails, so a check at
  // opening is not enough.
  EXPECT_THROW(ﾌｧｲﾙｽﾞｺﾝﾄﾛーﾗー::全部(folder.Path()), base::IOException);
}

TEST(Util, DrawsByWeight) {
  std::vector<std::pair<std::string, int32_t>> parts{{"a", 1}, {"b", 0}, {"c", 3}};
  std::map<std::string, int> drawn;
  for (int i = 0; i < 4000; ++i) ++drawn[Util::Gacha(parts)];
  // The weights add up to 4, so "a" is expected 4000 × 1/4 = 1000 times. The standard deviation is
  // about 27, which makes a chance miss by 200 practically impossible.
  EXPECT_NEAR(drawn["a"], 1000, 200);
  EXPECT_EQ(drawn["b"], 0);
  // With no weight at all nothing can be drawn, and the result is a default value rather than the
  // only entry.
  EXPECT_EQ(Util::Gacha(std::vector{std::pair(5, 0)}), 0);
  // The weights add up to 4294967294, more than an int32_t holds. Both entries are 5, so the
  // answer is known whichever is drawn.
  EXPECT_EQ(Util::Gacha(std::vector{std::pair(5, INT32_MAX), std::pair(5, INT32_MAX)}), 5) << "no overflow";
  EXPECT_EQ(Util::Rand(3, 3), 3);
  EXPECT_THROW(Util::Rand(4, 3), std::invalid_argument);
  std::set<int> rolled;
  // Both bounds belong to the range. The chance that 1000 rolls miss one of six faces is
  // negligible.
  for (int i = 0; i < 1000; ++i) rolled.insert(Util::Rand(1, 6));
  EXPECT_THAT(rolled, ElementsAre(1, 2, 3, 4, 5, 6));
  EXPECT_EQ(Util::ListRand(std::vector<int>()), 0);
}

TEST(Util, BreaksLines) {
  EXPECT_EQ(Util::InsertCR("0123456789", 4), "0123\n4567\n89");
  EXPECT_EQ(Util::InsertCR("あいう", 2), "あい\nう");
  // This character takes two UTF-16 units and four UTF-8 bytes, yet counts as one towards the
  // width of 2.
  EXPECT_EQ(Util::InsertCR("a𠮷b", 2), "a𠮷\nb") << "no character is cut in two";
  // A text that just fills the line gets no break at its end.
  EXPECT_EQ(Util::InsertCR("0123", 4), "0123");
  EXPECT_THROW(Util::InsertCR("a", 0), std::invalid_argument);
}

struct Table {
  struct Obzekt {
    int32_t id = 0;
    FIELDS(id)
    BEITABLE()
  };
  base::List<Obzekt> Obzekts;
};

TEST(Util, TablesComeOutOfTheTracks) {
  using BeitLeader::BeitConvert;
  Tracks tracks;
  // The first record holds a list, as Table expects, and the second a lone object. "Row" therefore
  // fails by its shape and "None" by its absence, both with the same exception.
  Tracks::Add(
      "Track_1.wav",
      {{"Independent/Obzekts/Rows.beit", BeitConvert::SerializeObzekt(base::List<Table::Obzekt>{{7}, {8}})},
       {"Independent/Obzekts/Row.beit", BeitConvert::SerializeObzekt(Table::Obzekt{7})}});
  MuastLoader::Initialize();
  EXPECT_EQ(Util::LoadObzectFromBeit<Table>("Rows")->Obzekts[1].id, 8);
  EXPECT_THROW(Util::LoadObzectFromBeit<Table>("Row"), QueltoSharp::QueltoTowerMansionException);
  EXPECT_THROW(Util::LoadObzectFromBeit<Table>("None"), QueltoSharp::QueltoTowerMansionException);
}

TEST(Strings, PathsAndNames) {
  // Slash and backslash both separate folders, and only the last extension is dropped below.
  EXPECT_EQ(文字列拡張::GetFileName("a/b\\c.txt"), "c.txt");
  EXPECT_EQ(文字列拡張::GetFileNameWithoutExtension("a/b\\c.d.txt"), "c.d");
  EXPECT_EQ(文字列拡張::CombinePath("a", {"b", "c", ""}), "a/b/c");
  // A part that begins with a slash discards everything before it, while an empty part adds
  // nothing.
  EXPECT_EQ(文字列拡張::CombinePath("a", {"/b", "c"}), "/b/c");
  EXPECT_TRUE(文字列拡張::ContainsIC("xÉy", "é"));
  // Empty pieces are kept at both ends and between neighbouring separators, and an empty text is
  // one empty piece.
  EXPECT_THAT(文字列拡張::RegexSplit(";a;;b;", ";"), ElementsAre("", "a", "", "b", ""));
  EXPECT_THAT(文字列拡張::RegexSplit("", ";"), ElementsAre(""));
  // A reserved device name is replaced only when it is the whole name before the extension, so
  // CONTACT and a later CON survive. A trailing dot becomes an underscore, and so does each
  // forbidden or control character: "NUL\n" gives one for NUL and one for the line break.
  for (auto [name, safe] : {std::pair("a:b", "a_b"),
                            {"CON.txt", "_txt"},
                            {"CON", "_"},
                            {"CONTACT", "CONTACT"},
                            {"名前.", "名前_"},
                            {"a.b c", "a.b_c"},
                            {"..", "._"},
                            {"a.\n", "a__"},
                            {"NUL\n", "__"},
                            {"a\nCON", "a_CON"},
                            {"x\t?", "x__"}}) {
    EXPECT_EQ(文字列拡張::ToSafePathName(name), safe);
  }
  Uso800String text("é");
  EXPECT_STREQ(text.String(), "é");
}

TEST(SystemParameters, ComeFromAFileBesideTheData) {
  TestFolder folder;
  DataFolder::Set(folder / "data");
  // The reference is taken before the file exists, so the first checks see the defaults, and 読み込み
  // must update this same object.
  auto& parameters = ｽｽﾃﾑﾊﾟﾗﾐーﾀー::ぷ();
  EXPECT_TRUE(parameters.LogServer.ends_with("/"));
  EXPECT_TRUE(parameters.SaveDatum.IsNull());
  // The file lies next to the data folder, not in it. It names a key the test expects nothing of
  // and leaves out LogServer, which must still end with a slash.
  base::ReplaceFile(folder / "__init__.py", std::string_view("[ぱらむ]\nSaveDatum=abc\nOther=1\n"));
  parameters.読み込み();
  EXPECT_EQ(parameters.SaveDatum, "abc");
  EXPECT_TRUE(parameters.LogServer.ends_with("/"));
}

}
