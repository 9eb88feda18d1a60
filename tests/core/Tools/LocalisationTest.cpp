/*
 * Checks how translated strings get from a language folder's xml files, and from a table that the
 * tracks bring, to the code that shows them: plain lookups, TBJString formats and widget captions.
 * Put, Group and Entry build the languages in a temporary folder, and SetUp supplies trans, which
 * is current after Initialize(false) until Load picks another. The manager is global, so TearDown
 * terminates it, and checks of the state without a manager stand before Initialize.
 */
#include <filesystem>

#include <gmock/gmock.h>

#include "base/Home.h"
#include "core/Beit/Beit.h"
#include "core/Tools/InchikiDispatcher.h"
#include "core/Tools/Localisation/GlobalStringTable.h"
#include "core/Tools/Localisation/LocaleManager.h"
#include "core/Tools/Localisation/Translator.h"
#include "tests/core/Tools/Tracks.h"

using namespace ﾛｹﾞーﾙ;
using testing::ElementsAre, testing::HasSubstr, testing::ThrowsMessage;
using ツール::ポリポリ;

namespace {

ENUM(Menu, Shop, Deck)
ENUM(Twins, SAME = 4, Same = 2, Other = 1)

std::string Entry(const std::string& attributes, const std::string& key, const std::string& string) {
  return "<ThirdEnergy " + attributes + "><Initializer>" + key + "</Initializer><Stabilizer>" + string +
         "</Stabilizer></ThirdEnergy>";
}
std::string Group(const std::string& name, const std::string& entries) {
  return "<Locale><Group Name=\"" + name + "\">" + entries + "</Group></Locale>";
}

class Localisation : public testing::Test {
protected:
  void SetUp() override {
    Put("trans/a.xml", Group("System.DEFAULT", Entry("Point='where'", "店", "店内")));
    ポリポリ::SetQuit([this] { ++quits; });
  }
  void TearDown() override {
    L::Terminate();
    // The handler captures this fixture, so it has to go before the fixture does.
    ポリポリ::SetQuit(nullptr);
  }
  void Put(const std::string& path, std::string_view text) {
    // Only the first slash splits: "en/1.xml" becomes Lang.app/en.localized/1.xml.
    auto slash = path.find('/');
    base::ReplaceFile(folder / "Lang.app" / (path.substr(0, slash) + ".localized") / path.substr(slash + 1),
                      text);
  }

  Tracks tracks;
  std::filesystem::path folder = tracks.folder.Path();
  int quits = 0;
};

TEST_F(Localisation, FindsStringsByGroupTagAndKey) {
  // Keys lose their outer blanks, \r\n is read as \n, and text inside <b> belongs to the string,
  // so the first entry is found as "店\n内" and reads "Shop & more\n!".
  Put("en/1.xml",
      Group("System.DEFAULT", Entry("", " 店\r\n内 ", "Shop &amp;<b> more</b>\r\n!") +
                                  Entry("Tag='x'", "店", "Store") + Entry("", "{0}回", "{0} of {2} }") +
                                  "<ThirdEnergy Point='lost'><Stabilizer>x</Stabilizer></ThirdEnergy>"));
  // Has the same group, tag and key as an entry of 1.xml, whose "Store" must stay.
  Put("en/2.xml", Group("System.DEFAULT", Entry("Tag='x'", "店", "late")));
  Put("en/3.xml", Group(" Shop ", Entry("", "品", "Goods") + Entry("Tag='t'", "{0}個", "{0} pieces")));
  Put("en/4.xml", "<Other><Group Name='Deck'/></Other>");
  // Would fail as xml, so Load has to leave it out by its extension.
  Put("en/no.txt", "<");
  EXPECT_EQ(L::_(" 店 "), "店") << "without a manager";
  L::Initialize(false);
  EXPECT_EQ(L::_("店"), "店内");
  L::Load("en");

  struct Case {
    std::string_view group, tag, key, expected;
  };
  // Group and key are trimmed but the tag isn't: "x " finds nothing. What isn't found comes back
  // as the trimmed key, " none " as "none".
  for (auto [group, tag, key, expected] : std::initializer_list<Case>{
           {" System.DEFAULT ", "-", "店\n内\t", "Shop & more\n!"},
           {"System.DEFAULT", "x", "店", "Store"},
           {"System.DEFAULT", "x ", " 店", "店"},
           {"System.DEFAULT", "-", " none ", "none"},
           {"None", "-", " 店 ", "店"},
           {"Shop", "-", "品", "Goods"},
       }) {
    EXPECT_EQ(L::GetString(group, tag, key), expected) << group << "/" << tag << "/" << key;
  }
  EXPECT_EQ(L::_(Menu::Shop, "品"), "Goods");
  EXPECT_EQ(L::_(Menu::Shop, "t", "{0}個"), "{0} pieces");
  EXPECT_EQ(L::_(Menu::Deck, "{0}個", {3}), "3個");
  EXPECT_EQ(L::_(Menu::Deck, "{0}が{1}個", {"鍵", 3}), "鍵が3個");
  // The single argument fills {0}. {2} has no argument and the last brace no partner, so both stay
  // as plain text instead of failing.
  EXPECT_EQ(L::_("{0}回", {3}), "3 of {2} }");
  EXPECT_FALSE(L::Instance()->Tables()->Indexed.contains("lost"));
  EXPECT_EQ(Translator::翻訳("店\r\n内"), "Shop & more\n!");
  L::Load("DEFAULT");
  EXPECT_EQ(L::Current(), "trans");
  // A text without an entry comes back untouched, line end included, whereas L::_ would give the
  // trimmed key.
  EXPECT_EQ(Translator::翻訳("a\r\n"), "a\r\n");
  L::Terminate();
  EXPECT_EQ(L::_("店"), "店");
}

TEST_F(Localisation, ABadFileLeavesTheOldLanguageWhole) {
  Put("en/1.xml", Group("System.DEFAULT", Entry("", "店", "Shop")));
  L::Initialize(false);
  std::vector<std::string> changes;
  auto token =
      L::LanguageChanged.Add([&](auto& now, auto& before) { changes.push_back(before + ">" + now); });
  // 1.xml in the same folder is good, yet nothing of it may show once 2.xml fails. Load therefore
  // has to read the whole folder before it replaces the current strings, and must not run its
  // callback.
  for (auto bad :
       {std::string("<Locale>"), std::string(), Group("System.UI", Entry("Tag='Home#Text'", "", "a"))}) {
    Put("en/2.xml", bad);
    EXPECT_THAT([] { L::Load("en", [] { FAIL(); }); },
                ThrowsMessage<std::runtime_error>(HasSubstr("2.xml: ")));
    EXPECT_EQ(L::_("店"), "店内");
    EXPECT_EQ(L::Current(), "trans");
  }
  std::filesystem::remove(folder / "Lang.app/en.localized/2.xml");
  // The callback runs after the strings are replaced but before LanguageChanged, hence "Shop"
  // stands ahead of "trans>en" in changes.
  L::Load("en", [&] { changes.push_back(L::_("店")); });
  // A language without a folder has the system's strings under its own name.
  L::Load("xx");
  EXPECT_EQ(L::_("店"), "店内");
  L::LanguageChanged.Remove(token);
  L::Load("en");
  EXPECT_THAT(changes, ElementsAre("Shop", "trans>en", "en>xx"));
}

TEST_F(Localisation, ListsInstalledLanguages) {
  Put("en/__init__.py", "[Locale]\nAlias=en\nDisplayName=English\n");
  Put("bad/__init__.py", "[Locale]\nAlias\n");
  L::Initialize(false);
  // Only en is listed: Alias without "=" spoils the file of bad, and trans has no __init__.py.
  auto languages = L::Instance()->AvalibleLocales();
  ASSERT_EQ(languages.size(), 1u);
  EXPECT_EQ(languages[0].DisplayName, "English");
  EXPECT_EQ(languages[0].Path, (folder / "Lang.app/en.localized").string());
  // "EN" equals en although case and display name differ, so the hash must ignore them too, or
  // hashed containers would not find equal languages.
  EXPECT_EQ(languages[0], 言語データ("EN", ""));
  EXPECT_EQ(languages[0].GetHashCode(), 言語データ("EN", "").GetHashCode());
  EXPECT_EQ(quits, 0);

  std::filesystem::remove_all(folder);
  L::Initialize(true);
  EXPECT_EQ(quits, 1) << "no language at all";
  EXPECT_TRUE(L::Instance()->AvalibleLocales().empty());
  EXPECT_EQ(L::_("店"), "店");
}

TEST_F(Localisation, PutsTextsTogetherFromNamedStrings) {
  Put("en/1.xml", Group("a", Entry("Point='where'", "k", "Shop") + Entry("Point='where'", "l", "late")));
  TBJString text("店");
  EXPECT_EQ(text.Value(), "店");
  text.Format = "";
  L::Initialize(false);
  EXPECT_EQ(text.Value(), "店内") << "an empty format looks the plain text up";
  // Tabs divide the format and vanish. A part that begins with a backslash is looked up by an
  // entry's Point: \where gives 店内, \none comes back red without its backslash, and a lone
  // backslash leaves an empty red pair.
  text.Format = "[\t\\where\t\t\\none\t\\\t]";
  std::string red = "<color=#ff0000>none</color><color=#ff0000></color>]";
  EXPECT_EQ(text.Value(), "[店内" + red);
  L::Load("en");
  EXPECT_EQ(text.Value(), "[Shop" + red);
  L::Terminate();
  TBJString early;
  early.Format = "\\where";
  EXPECT_EQ(early.Value(), "<color=#ff0000>where</color>");
  L::Initialize(false);
  L::Load("en");
  EXPECT_EQ(early.Value(), "Shop") << "what was missing before there was a manager isn't kept";

  EXPECT_EQ(TBJString("deck").ToEnum<Menu>(), Menu::Deck);
  // Both SAME (4) and Same (2) fit when case is ignored; Same is expected, though it is declared
  // second.
  EXPECT_EQ(TBJString("same").ToEnum<Twins>(), Twins::Same);
  EXPECT_EQ(TBJString("x").ToEnum(Menu::Deck, "test"), Menu::Deck);
  EXPECT_THAT([] { TBJString("x").ToEnum<Menu>(); },
              ThrowsMessage<std::invalid_argument>(HasSubstr("Menu に x が無い")));
}

struct Widget : ILocalizableWidget {
  bool takesPart = true;
  base::Text caption = "old";
  bool LocalizeTarget() const override { return takesPart; }
  void SetLocalizeTarget(bool value) override { takesPart = value; }
  base::Text Caption() const override { return caption; }
  void SetCaption(base::Text value) override { caption = std::move(value); }
};

TEST_F(Localisation, WritesCaptionsIntoWidgets) {
  // Both tags lead to Title in Home, since the fourth part doesn't count, and the first entry
  // wins.
  Put("en/1.xml", Group("System.UI", Entry("Tag='Home#Text#Title#x'", "", "Home") +
                                         Entry("Tag='Home#Text#Title'", "", "late")));
  EXPECT_FALSE(L::UIをローカライズするマン出動要請("Home"));
  L::Initialize(false);
  L::Load("en");
  auto localiser = L::UIをローカライズするマン出動要請("Home");
  ASSERT_TRUE(localiser);
  L::Load("trans");
  // trans has no System.UI group, so there is nothing to write and no localiser to hand out.
  EXPECT_FALSE(L::UIをローカライズするマン出動要請("Home"));
  Widget widget;
  localiser->ローカライズ("Other", widget);
  widget.SetLocalizeTarget(false);
  localiser->ローカライズ("Title", widget);
  EXPECT_EQ(widget.caption, "old");
  widget.SetLocalizeTarget(true);
  localiser->ローカライズ("Title", widget);
  EXPECT_EQ(widget.caption, "Home") << "a localiser outlives the language that it came from";
}

base::List<uint8_t> StringTable() {
  BeitLeader::BeitWriter writer;
  writer.WriteNamed("Sequence", int32_t(7));
  writer.WriteNamed("Other", int32_t(8));
  writer.WriteNamed("StringContent",
                    base::List<StringContent>{{"who", "蓮"}, {"where", "どこか"}, {"who", "late"}});
  writer.Flush();
  return writer.Take();
}

TEST_F(Localisation, TheTracksBringStringsForEveryLanguage) {
  GlobalStringTable table;
  table.Load();
  EXPECT_TRUE(table.StringsById.empty()) << "without tracks";

  Put("en/1.xml", "<Locale/>");
  Tracks::Add("Track_1.wav", {{"Independent/StringTable.beit", StringTable()}});
  Vorn::MuastLoader::Initialize();
  GlobalStringTable::CreateInstance();
  EXPECT_EQ(GlobalStringTable::ぉ()->Sequence(), 7);

  L::Initialize(false);
  TBJString early, text;
  early.Format = text.Format = "\\who\t@\t\\where";
  // Asking for the value now makes early keep its red result, while text is first asked after the
  // table has arrived. That is why one format gives two answers until the next Load.
  auto red = early.Value();
  L::Instance()->ProcessAfterMuast();
  EXPECT_EQ(text.Value(), "蓮@店内") << "the first of an id stays, and the language's own goes before";
  EXPECT_EQ(early.Value(), red) << "kept until the language changes";
  L::Load("en");
  // en has no string for where, so the table's own どこか shows through, which 店内 hid before.
  EXPECT_EQ(early.Value(), "蓮@どこか");
  EXPECT_THROW(L::Instance()->ProcessAfterMuast(), std::invalid_argument);
}

TEST_F(Localisation, ADamagedStringTableIsNotTakenForAMissingOne) {
  auto cut = StringTable();
  cut.resize(cut.size() - 10);
  Tracks::Add("Track_1.wav", {{"Independent/StringTable.beit", cut}});
  Vorn::MuastLoader::Initialize();
  EXPECT_THROW(GlobalStringTable().Load(), BeitLeader::BeitError);
}

TEST(Platform, PostsToTheDispatcherOfItsStart) {
  using ツール::InchikiDispatcher;
  EXPECT_THROW(ポリポリ::ﾃﾞｽﾊﾟｯﾁ([] {}), std::logic_error);
  InchikiDispatcher::CreateInstance();
  auto first = InchikiDispatcher::Instance();
  ポリポリ::初期化();
  InchikiDispatcher::Destroy();
  InchikiDispatcher::CreateInstance();
  // Must not switch to the new dispatcher: the callback waits in first and runs at its Update, on
  // whose thread the caller relies.
  ポリポリ::初期化();
  int runs = 0;
  ポリポリ::ﾃﾞｽﾊﾟｯﾁ([&] { ++runs; });
  EXPECT_EQ(runs, 0);
  first->Update();
  EXPECT_EQ(runs, 1);
  ポリポリ::後始末();
  InchikiDispatcher::Destroy();
}

}
