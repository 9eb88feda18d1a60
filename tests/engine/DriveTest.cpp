#include "engine/Drive/Drive.h"

#include <filesystem>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/Log.h"
#include "engine/Controls/Button.h"
#include "engine/Input/Input.h"
#include "engine/Motion/Tweens.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"
#include "tests/base/TestFolder.h"
#include "tests/engine/TestScreen.h"

using namespace engine;
using testing::EndsWith;

namespace {

struct DriveTest : TestScreen {
  Object* screen = nullptr;
  int clicks = 0;
  TestFolder folder;
  const std::string shots = folder.Path();

  void SetUp() override {
    TestScreen::SetUp();
    base::Log::TakeMistakes();
    // Nobody waits for the machine's time here.
    base::Clock::SetSpeed(0);
    screen = &Build(R"(
Screen
  + Canvas
  Ground hold=fill
    + Image
  Go box=100,100,300,100
    + Image
    + Button
    Caption hold=fill
      + Label text="<size=40>出</size>撃\nする" style=body blocksTaps=false
  Second box=100,300,300,100
    + Image
    + Button
    Caption hold=fill
      + Label text=出撃する style=body blocksTaps=false
  Name box=500,100,400,100
    + Image
    + InputField label=Words
    Words hold=fill
      + Label style=body blocksTaps=false
  Hidden box=0,800,300,100 off
    + Label text=秘密 style=body
)");
    for (const char* name : {"Go", "Second"})
      screen->Child(name)->Get<Button>()->clicked.Add([this] { ++clicks; });
  }
  void TearDown() override {
    TestScreen::TearDown();
    base::Clock::SetSpeed(1);
  }

  // Runs on while time stands, then lets it pass in steps.
  std::string Play(const std::string& text, const std::function<void(Drive&)>& prepare = {}) {
    Drive drive(text, "test.drive", TestWindow(), shots);
    if (prepare) prepare(drive);
    drive.Start();
    for (int frame = 0; frame < 2000 && !drive.IsOver(); ++frame) {
      Loop::RunFrame();
      base::Clock::Advance(base::TimeSpan::FromSeconds(Loop::FrameSeconds));
    }
    EXPECT_TRUE(drive.IsOver());
    return drive.Problem();
  }
};

TEST_F(DriveTest, PlaysThroughTheRealWindow) {
  EXPECT_EQ(Play(R"(
# Both buttons have the same caption.
wait text "出撃する"
tap "出撃する" 2
expect text "出撃"
expect no text "秘密"
tap Go
tap at 250 150
tap Name
type "夜の\"街\""
expect text "夜の\"街\""
expect object Second
hold Go 0.5
shot here
)"),
            "");
  EXPECT_EQ(clicks, 4);
  EXPECT_TRUE(std::filesystem::exists(shots + "/here.png"));
  EXPECT_FALSE(std::filesystem::exists(shots + "/failed.png"));
}

// Shows the cover for a moment when its object is first pressed.
struct CoverOnPress : Component, TakesPresses {
  void OnPress(const Touch&) override {
    if (++presses == 1) Start(Cover());
  }
  Routine<> Cover() {
    cover->SetActive(true);
    co_await Seconds(0.3);
    cover->SetActive(false);
  }

  Handle<Object> cover;
  int presses = 0;
};

TEST_F(DriveTest, TapsAgainWhenACoverSwallowsTheTap) {
  Object& cover = Object::Create("Cover", screen);
  cover.SetAnchors({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {0, 0}});
  cover.Add<Image>();
  cover.SetActive(false);
  auto& watcher = screen->Child("Go")->Add<CoverOnPress>();
  watcher.cover = cover;
  EXPECT_EQ(Play("tap Go"), "");
  EXPECT_EQ(watcher.presses, 2);
  EXPECT_EQ(clicks, 1);
}

TEST_F(DriveTest, SaysWhichLineFailedAndWhy) {
  screen->Child("Second")->Get<Button>()->SetInteractable(false);
  struct Case {
    const char *line, *why;
  } cases[] = {
      {"tap Second", "it is switched off"},
      {"tap Hidden", "no such object can be seen"},
      {"tap \"秘密\"", "nothing on the screen says that; there is \"出撃する\", \"出撃する\""},
      {"tap Go 2", "there are only 1 of them"},
      {"tap Ground", "it is there, but is nothing that can be tapped"},
      {"type \"x\"", "no field has the focus"},
      {"wait text \"秘密\" 2", "it didn't appear"},
      {"expect text \"秘密\"", "it isn't there"},
      {"expect no text \"出撃\"", "it is there"},
      {"wait", "no such command, and there is no wait.steps here"},
      {"tap \"秘密", "a quote is not closed"},
      {"sleep long", "a number expected, not \"long\""},
      {"drag Go 5", "something is missing at its end"},
  };
  for (auto& one : cases) {
    EXPECT_EQ(Play(std::string("\n") + one.line + "\nshot never"),
              std::string("test.drive:2: ") + one.line + ": " + one.why);
  }
  EXPECT_TRUE(std::filesystem::exists(shots + "/failed.png"));
  EXPECT_FALSE(std::filesystem::exists(shots + "/never.png"));
  // One veil over everything, gone after a while.
  Object& veil = Object::Create("Veil", screen);
  veil.SetAnchors({.size = {2000, 2000}});
  veil.Add<Image>();
  EXPECT_THAT(Play("tap Go"), EndsWith("\"Veil\" lies over it"));
  CallLater(veil, 20, [&] { veil.Destroy(); });
  EXPECT_EQ(Play("tap Go"), "");
  EXPECT_EQ(clicks, 1);
}

TEST_F(DriveTest, MistakesFailAPlayUnlessItAllowsThem) {
  auto& caption = *screen->Child("Second")->Child("Caption")->Get<Label>();
  struct Case {
    const char *text, *mistake;
  } cases[] = {{"<size=80>枠に入らない大きな見出しです。</size>", "cut text"},
               {"\U0010FFFD", "No font has a glyph for U+10FFFD"}};
  for (auto& one : cases) {
    caption.SetText(one.text);
    EXPECT_THAT(Play("sleep 0"), testing::HasSubstr(one.mistake));
    EXPECT_EQ(Play(std::string("allow \"") + one.mistake + "\"\nsleep 0"), "");
  }
  caption.SetText("★【】ｶﾅ※😀");
  EXPECT_EQ(Play("sleep 0"), "");
}

TEST_F(DriveTest, PicturesShowNoTextsThatLieOnEachOther) {
  Object& page = Build(R"(
Page
  + Canvas order=1
  Low box=100,800,900,300
    + Label text=出撃 size=200 style=body colour=#000000
  Plate box=100,800,900,300 off
    + Image
  High box=100,1100,900,300
    + Label text=する size=200 style=body colour=#000000
)");
  Object &high = *page.Child("High"), &plate = *page.Child("Plate");
  EXPECT_EQ(Play("shot beside"), "");
  high.SetOffset(page.Child("Low")->Offset());
  const char* mistake = "covered text: \"出撃\" and \"する\" lie on each other";
  EXPECT_THAT(Play("shot over"), testing::HasSubstr(mistake));
  EXPECT_EQ(Play(std::string("allow \"") + mistake + "\"\nshot over"), "");
  plate.SetActive(true);
  EXPECT_EQ(Play("shot dialog"), "");
  plate.SetActive(false);
  high.Get<Label>()->SetAlpha(0.5f);
  EXPECT_EQ(Play("shot fading"), "");
  high.Get<Label>()->SetAlpha(1);
  CallLater(high, 1, [&] { high.SetOffset(high.Offset() + Vec2(0, 10)); });
  EXPECT_EQ(Play("shot moving"), "");
}

TEST_F(DriveTest, IncludedFilesTakeArgumentsAndNameTheirLines) {
  base::ReplaceFile(shots + "/press.steps", "tap $1\nread $1 caption\nexpect text \"$caption\"");
  base::ReplaceFile(shots + "/loop.steps", "loop");
  EXPECT_EQ(Play("include " + shots + "/press.steps Second\nexpect no object Hidden"), "");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(Play("\ninclude " + shots + "/press.steps Ground"),
            "test.drive:2 > press.steps:1: tap Ground: it is there, but is nothing that can be tapped");
  EXPECT_THAT(Play("include " + shots + "/loop.steps"), EndsWith("the file includes itself"));
}

Routine<> Fail(DriveLine line) {
  co_await NextFrame();
  throw std::runtime_error("no " + line.Word(0));
}
Routine<> Pass(DriveLine) { co_await NextFrame(); }

TEST_F(DriveTest, ProgramsAddTheirOwnCommands) {
  auto add = [](Drive& drive) {
    drive.Add("wait scene", Fail);
    drive.Add("speed", Pass);
  };
  EXPECT_EQ(Play("speed 4\nwait scene Home", add), "test.drive:2: wait scene Home: no Home");
}

}
