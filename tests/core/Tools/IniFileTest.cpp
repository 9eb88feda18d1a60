/*
 * Checks how ini text is parsed, changed and written back, how a struct's members travel to keys
 * and back, and how the program's settings use such a file. The fixture tests write raw text with
 * Put, act on it through いに, and compare the parsed pairs or the exact bytes from Content. The
 * settings tests instead share vorn.ini, which a global environment writes once, so a change to
 * its text touches several tests.
 */
#include "core/Tools/IniFile.h"

#include <filesystem>

#include <gmock/gmock.h>

#include "base/Home.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "core/Tools/Settings.h"
#include "core/Tools/Util.h"
#include "tests/base/TestFolder.h"

using Plist::いに;
using testing::Pair, testing::ThrowsMessage, testing::UnorderedElementsAre;

namespace {

ENUM(Mode, Off, Easy, Hard = 4)

struct Options {
  base::Text Title = "none";
  int16_t small = 1;
  int64_t big = 2;
  float ratio = 0.5f;
  bool loud = false;
  Mode mode = Mode::Off;
  PROPERTIES(Title)
  FIELDS(small, big, ratio, loud, mode)
};

class IniFile : public testing::Test {
protected:
  void Put(std::string_view text) { base::ReplaceFile(path, text); }
  std::string Content() { return base::ReadFile(path); }

  TestFolder folder;
  // Declared after folder, since members are initialised in that order and this one is built from
  // it.
  std::filesystem::path path = folder / "a.ini";
};

TEST_F(IniFile, ReadsWhatPeopleWrite) {
  // Mixes three line ends, a byte order mark and stray blanks. A line splits at its first "=", so
  // the value keeps the second one, and ";" opens a comment only at the start of a line. Of a
  // repeated key the first value stays.
  Put("\uFEFF# comment\n  [ One ]\r\n\r\n  key = a = b ; c  \nkey=second\n;x=y\n[]\rempty=\n");
  いに file(path);
  file.Load();
  EXPECT_THAT(file["One"], UnorderedElementsAre(Pair("key", "a = b ; c")));
  EXPECT_THAT(file[""], UnorderedElementsAre(Pair("empty", "")));
  EXPECT_THROW(file["Two"], std::out_of_range);

  std::filesystem::remove(path);
  file.Load();
  EXPECT_TRUE(file.ある("One")) << "a missing file changes nothing";
}

TEST_F(IniFile, TellsTheMalformedLine) {
  for (auto [text, message] : {std::pair("\n#\nkey=1\n[a]", "3行目が壊れてる"),
                               {"[a]\nkey", "2行目が壊れてる"},
                               {"[a]\nk=1\n[b]\nk=2\n[a]\nk=3", "[a]が二つある"}}) {
    Put(text);
    いに file(path);
    EXPECT_THAT([&] { file.Load(); }, ThrowsMessage<std::runtime_error>(message));
  }
  // The file still holds the loop's last text, so Load throws at the second [a] with a and b
  // already stored. A caller that catches the error keeps a partly filled object.
  いに file(path);
  EXPECT_ANY_THROW(file.Load());
  EXPECT_EQ(file["a"].At("k"), "1") << "what came before the fault counts";
  EXPECT_TRUE(file.ある("b"));
}

TEST_F(IniFile, SavingKeepsTheRest) {
  Put("; mine\n[a]\n  k = 1\nother=x\n\n[unknown]\nk=2\n");
  いに file(path);
  file.保存("a", {{"k", "9"}, {"new", "n"}});
  file.保存("b", {{"z", "1"}, {"y", "2"}});
  file.Save();
  // k is rewritten where it stands and loses its indent, new goes to the end of its section,
  // behind the empty line, and b comes last with its keys in the order given, not sorted. Line
  // ends become \r\n throughout.
  std::string saved =
      "; mine\r\n[a]\r\nk=9\r\nother=x\r\n\r\nnew=n\r\n[unknown]\r\nk=2\r\n[b]\r\nz=1\r\ny=2\r\n\r\n";
  EXPECT_EQ(Content(), saved);
  file.Save();
  EXPECT_EQ(Content(), saved);
  // 削除 writes the file itself, without a Save. The comment above the section stays.
  file.削除("a");
  EXPECT_EQ(Content(), "; mine\r\n[unknown]\r\nk=2\r\n[b]\r\nz=1\r\ny=2\r\n\r\n");
}

TEST_F(IniFile, RefusesWhatWouldReadBackOtherwise) {
  Put("[a]\r\nk=1\r\n");
  // Written out, each of these would parse as something else. "k=" with "1" gives the line k==1,
  // which reads back as key k with value =1; "[k" with "v]" gives [k=v], which looks like a
  // section; outer blanks would be trimmed off.
  for (auto [section, key, value] : {std::tuple("a", "k", "1\n[b]"),
                                     {"a", "k=", "1"},
                                     {"a", "#k", "1"},
                                     {"a", ";k", "1"},
                                     {"a", "k\n", "1"},
                                     {"a", " k", "1"},
                                     {"a", "[k", "v]"},
                                     {"a\r", "k", "1"},
                                     {" a", "k", "1"}}) {
    いに file(path);
    file.保存(section, {{key, value}});
    EXPECT_THROW(file.Save(), std::invalid_argument) << section << key << value;
  }
  EXPECT_EQ(Content(), "[a]\r\nk=1\r\n");
}

TEST_F(IniFile, ASaveThatFailsLeavesTheOldFileAndSaysSo) {
  Put("[a]\nk=1\n[b]\nk=2\n");
  いに file(path);
  file.Load();
  // Nothing can be written beside the file.
  std::filesystem::create_directory(folder / "a.ini.new");
  EXPECT_THROW(file.Save(), std::system_error);
  EXPECT_THROW(file.削除("a"), std::system_error);
  EXPECT_EQ(Content(), "[a]\nk=1\n[b]\nk=2\n");

  std::filesystem::remove(folder / "a.ini.new");
  // The same object succeeds once the name is free, so the failed attempt must not have dropped
  // the section from memory only.
  file.削除("a");
  EXPECT_EQ(Content(), "[b]\r\nk=2\r\n");
  EXPECT_FALSE(file.ある("a"));
}

TEST_F(IniFile, ObjectsThereAndBack) {
  いに file;
  Options options{"題", -3, int64_t(1) << 40, 0.1f, true, Mode::Hard};
  file.保存("o", options);
  EXPECT_EQ(file["o"].At("loud"), "True");
  EXPECT_EQ(file["o"].At("mode"), "Hard");
  EXPECT_EQ(file["o"].At("ratio"), "0.1");
  Options read;
  file.復元("o", read);
  EXPECT_EQ(std::tie(read.Title, read.small, read.big, read.ratio, read.loud, read.mode),
            std::tie(options.Title, options.small, options.big, options.ratio, options.loud, options.mode));

  // 99999 is beyond the 32767 of an int16_t and x is no number, so both members keep their
  // defaults. Easy is 1 and Hard 4, which together make 5. A key without a member is passed over.
  file.保存("o",
            {{"small", "99999"}, {"big", "x"}, {"loud", "TRUE"}, {"mode", "Easy, Hard"}, {"nobody", "1"}});
  Options partly;
  file.復元("o", partly);
  EXPECT_EQ(partly.small, 1) << "what doesn't fit changes nothing";
  EXPECT_EQ(partly.big, 2);
  EXPECT_TRUE(partly.loud);
  EXPECT_EQ(int(partly.mode), 5);
}

struct RoomSettings {
  static constexpr const char* Section = "Room";
  int32_t Port = 443;
  base::Text Host = "here";
  FIELDS(Port, Host)
};

// Settings are read once, so their file is there before any test begins.
struct HomeWithSettings : testing::Environment {
  void SetUp() override {
    base::Home::Set(home.Path());
    base::ReplaceFile(home / "vorn.ini", "[Room]\nPort=8443\n"
                                         "[Download]\n"
                                         "KeyTable=01010101010101010101010101010101ff\n"
                                         "VectorTable=02020202020202020202020202020202ff\n"
                                         "TrackKey=another key for the tracks\n"
                                         "[Wire]\nRootCertificates=" +
                                             (home / "roots.pem").string());
  }
  TestFolder home;
};
// The test framework owns and deletes the environment; this pointer only borrows it.
auto* const homeWithSettings =
    static_cast<HomeWithSettings*>(testing::AddGlobalTestEnvironment(new HomeWithSettings));

TEST_F(IniFile, SettingsAreDefaultsUnlessTheHomeSaysOtherwise) {
  EXPECT_EQ(Vorn::Settings::Of<RoomSettings>().Port, 8443);
  EXPECT_EQ(Vorn::Settings::Of<RoomSettings>().Host, "here");
}

TEST_F(IniFile, SettingsThatDoNothingAreTold) {
  for (auto [text, mistakes] : std::initializer_list<std::pair<const char*, std::vector<std::string>>>{
           {"[Room]\nPort=+1\nHost=\n[Elsewhere]\nany=1\n", {}},
           {"[Wire]\nRootCertificates=a\n", {}},
           {"[Room]\nport=1\n", {"[Room] has no setting port"}},
           {"[Room]\nPort=8443x\n", {"Port in [Room] can't be \"8443x\""}},
           {"[room]\nPort=1\n", {"there is no section [room], but [Room]"}},
           {"[elsewhere]\nany=1\n", {"there is no section [elsewhere], but [Elsewhere]"}},
           {"[Zimmer]\nPort=1\n", {"there is no section [Zimmer]"}},
           {"[Room]\nPort 1\nport=1\n",
            {"line 2 is neither [Section] nor key=value; it and all that follows is ignored"}},
           {"Port=1\n", {"line 1 is in no [Section]; it and all that follows is ignored"}}}) {
    Put(text);
    EXPECT_EQ(Vorn::Settings::Mistakes(いに(path), {"Elsewhere"}), mistakes) << text;
  }
}

TEST_F(IniFile, TheTrustedRootsComeFromTheFileThatTheSettingsName) {
  auto file = homeWithSettings->home / "roots.pem";
  // The file doesn't exist yet. The later call succeeds, so a failure must not be remembered.
  EXPECT_THROW(Vorn::Util::RootCertificate(), std::system_error) << "rather than trust the system's instead";
  base::ReplaceFile(file, "two roots");
  EXPECT_EQ(Vorn::Util::RootCertificate(), "two roots");
}

TEST_F(IniFile, KeysComeFromTheSettings) {
  using namespace QueltoSharp;
  base::List<uint8_t> content{1, 2, 3};
  auto sealed = Sidecar(*Vorn::DownloadResourceKey::Create("ab")).Encode(content, ENCODE::HALVORNE_CBC).Data;
  // A short name leaves the rest of the vector as the table has it.
  std::vector<uint8_t> key(16, 1), vector(16, 2);
  vector[0] = 'a', vector[1] = 'b';
  Ck expected(key, vector);
  EXPECT_EQ(Sidecar(expected).Decode(sealed).Data, content);
}

}
