/*
 * Takes SceneManager through whole scene changes: cover, requests for data, building, start and
 * uncovering, with failures set at several of these steps. Scenes come from a source that builds
 * the same controller under each name; it writes what it was given and the way back into globals
 * that the tests read. Go makes a change and waits for it, Finish waits for the cover to go, and
 * Press answers the dialog that a failure or purchase opens. The last two tests look at the
 * loading overlay alone.
 */
#include "client/Frame/SceneManager.h"

#include "client/Frame/LoadingManager.h"
#include "client/Frame/Register.h"
#include "client/Frame/SceneBase.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Shows which side wins when a request's datum meets the loaded one: the loaded datum replaces
// fresh, and chosen stays. ("old", "skins") with "lineup" becomes "lineup/skins".
struct Datum : BridgeDatumBase {
  std::string fresh, chosen;
  Datum(std::string fresh, std::string chosen = "") : fresh(std::move(fresh)), chosen(std::move(chosen)) {}
  void AddBridgeDatum(const BridgeDatumBase& bridge) override {
    fresh = dynamic_cast<const Datum&>(bridge).fresh;
  }
};

// What the scene that stands was given, and where the way back leads.
std::string told;
// Written when a scene starts, so it describes the latest scene that got that far.
std::vector<std::string> way;
// Each controller reads these as it runs, so a flag that stays set also fails the title scene that
// follows.
bool failsToList = false, failsToStart = false;
// Scenes that have been built.
int built = 0;

struct Controller : SceneBase {
  void ListupPrefetchAsset(const Vorn::BridgeData& data) override {
    auto* datum = data.As<Datum>();
    // Both kinds of data end up as one text, and a scene that was given neither clears what the
    // last one left.
    told = datum ? datum->fresh + "/" + datum->chosen : data.As<std::string>() ? *data.As<std::string>() : "";
    if (failsToList) throw std::runtime_error("no such file");
  }
  void OnStart() override {
    if (failsToStart) throw std::runtime_error("no such row");
    way.clear();
    for (auto& info : *OldBridgeData) way.push_back(info.SceneName);
  }
};

struct SceneManagerTest : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterFrame();
    failsToList = failsToStart = false;
    built = 0;
    engine::Scenes::SetSource([](const std::string&) {
      return [] {
        // Counts here and not by name, so that a scene loaded twice is noticed.
        ++built;
        auto& scene = engine::Object::Create("Scene");
        scene.tag = "SceneController";
        // The dialogs stand below the scene and go with it, so each scene needs its own.
        Instantiate<engine::Object>("ui/Dialogs", &scene);
        scene.Add<Controller>();
      };
    });
    // The frame holds the cover and the overlay and must outlive the scenes that it hides.
    Instantiate<engine::Object>("frame/Frame").KeepOverScenes();
  }

  // Until the change is over and the new scene is seen.
  static void Finish() {
    RunUntil([] { return !SceneManager::IsCovered(); });
  }
  static void Go(const std::string& name, int32_t depth, Vorn::BridgeData data = {},
                 TransitionType type = TransitionType::Fade) {
    SceneManager::NextScene({name, depth, type, std::move(data)});
    Finish();
    // A failed ASSERT leaves Go alone; the test that called it goes on.
    ASSERT_EQ(engine::Scenes::Current(), name);
  }
  // Waits for a dialog, presses that button, and returns what the dialog said.
  static std::string Press(int32_t id) {
    RunUntil([] { return DialogManager::Instance()->IsOpen(); });
    auto dialog = DialogManager::Instance()->CurrentDialog;
    // The dialog may have gone by now, and then there is no button to press.
    if (!dialog) return "";
    std::string text = dynamic_cast<TextDialogContent&>(*dialog->Content).contentText->GetText();
    dialog->OnClick(id);
    // One frame lets the answer take effect before the caller waits for the next dialog or scene.
    engine::Loop::RunFrame();
    return text;
  }
};

TEST_F(SceneManagerTest, TheWayBackHoldsOnlyWhatLiesAbove) {
  Go("Home", 0);
  Go("Gacha", 3);
  EXPECT_THAT(way, ElementsAre("Home"));
  // Going from depth 3 to 2 drops the gacha from the way back, while Home at 0 stays.
  Go("GachaResult", 2);
  EXPECT_THAT(way, ElementsAre("Home")) << "the gacha lies deeper than its result";
  Go("Side", -1);
  EXPECT_THAT(way, ElementsAre("Home", "GachaResult"));
  Go("Deck", 4);
  EXPECT_THAT(way, ElementsAre("Home", "GachaResult")) << "a negative depth is never remembered";

  // Leads from Deck to GachaResult, since Side with its depth of -1 was left out.
  EXPECT_TRUE(SceneManager::BackScene());
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "GachaResult");
  EXPECT_THAT(way, ElementsAre("Home"));
  // Nothing lies above depth 0, so the way is empty and there is no scene to go back to.
  Go("Home", 0);
  EXPECT_THAT(way, ElementsAre());
  EXPECT_FALSE(SceneManager::BackScene());
}

TEST_F(SceneManagerTest, OneChangeAtATimeAndTapsWait) {
  SceneManager::NextScene({"Home", 0, TransitionType::Veil, std::string("hello")});
  // A change is under way, so this request is dropped and not queued.
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, {}});
  EXPECT_TRUE(SceneManager::IsPlayLoad());
  // Found while the change runs, because it must be seen active first and inactive once the scene
  // is shown.
  auto* taps = engine::Loop::Find("Taps");
  ASSERT_TRUE(taps);
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Home");
  EXPECT_EQ(told, "hello");
  EXPECT_FALSE(taps->IsActive());
  EXPECT_EQ(LoadingManager::State(), LoadingType::None);
}

TEST_F(SceneManagerTest, WhatTheSceneNeedsIsAskedForUntilItComes) {
  // Steps is a local struct and can't capture, so its counters have to be static; they are set
  // anew below for a repeated run.
  static int calls, failures;
  calls = 0, failures = 2;
  SceneApiLoader::Register("Shop", [] {
    struct Steps {
      static engine::Routine<bool> Ask() {
        co_await engine::NextFrame();
        ++calls;
        // Fails as long as failures are left and takes one off each time, so with 2 the third call
        // is the first to succeed.
        co_return !(failures > 0 && failures--);
      }
    };
    return SceneApi{{Steps::Ask, Steps::Ask}, [] { return std::make_shared<Datum>("lineup"); }};
  });
  Go("Home", 0);
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, std::make_shared<Datum>("old", "skins")});
  RunUntil([] { return DialogManager::Instance()->IsOpen(); });
  EXPECT_EQ(calls, 1) << "the second call is not made after a failure";
  // Button 1 tries again from the first step: one failed call, a second failed one, then both
  // steps succeed, which makes four.
  Press(1);
  Press(1);
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Shop");
  EXPECT_EQ(calls, 4);
  EXPECT_EQ(told, "lineup/skins");

  failures = 1;
  SceneManager::NextSceneWithManualFadeOut({"Shop", 1, TransitionType::Fade, {}});
  // Button 0 gives up and leads to the title, which must also lift the cover that the scene was
  // meant to lift itself.
  Press(0);
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
  EXPECT_FALSE(SceneManager::CanBack() || SceneManager::IsCovered());
}

TEST_F(SceneManagerTest, ASceneCanKeepTheCoverButNotOverAFailure) {
  Allow("no such file");
  SceneManager::NextSceneWithManualFadeOut({"Adv", 2, TransitionType::Fade, {}});
  RunUntil([] { return !SceneManager::IsPlayLoad(); });
  // A full second without FadeOut shows that the cover waits for the scene and not for a timer.
  Run(1);
  EXPECT_TRUE(SceneManager::IsCovered());
  SceneManager::FadeOut();
  Finish();

  failsToList = true;
  SceneManager::NextSceneWithManualFadeOut({"Adv", 2, TransitionType::Fade, {}});
  // Nobody calls FadeOut here, so this ends only because the failure lifts the cover; otherwise
  // the dialog would lie beneath it.
  Finish();
  ASSERT_TRUE(DialogManager::Instance()->IsOpen());
  // The title is built with the same controller and would fail in the same way.
  failsToList = false;
  Press(0);
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
}

TEST_F(SceneManagerTest, AReturnToTheTitleWaitsForTheChange) {
  Go("Home", 0);
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, {}});
  // Asked for in the middle of a change, the title comes after the shop and not instead of this
  // request being lost.
  SceneManager::ToTitle();
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
  EXPECT_FALSE(SceneManager::CanBack() || SceneManager::IsCovered());
}

TEST_F(SceneManagerTest, AnIgnoredRequestKeepsNoCover) {
  SceneManager::NextScene({"Home", 0, TransitionType::Fade, {}});
  // This request is dropped, and its wish to keep the cover must go with it. If it stuck to the
  // change to Home, the cover would never lift.
  SceneManager::NextSceneWithManualFadeOut({"Adv", 2, TransitionType::Fade, {}});
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Home");
}

TEST_F(SceneManagerTest, TheTitleIsLoadedOnceAndNeverUnderACover) {
  SceneManager::NextSceneWithManualFadeOut({"Adv", 2, TransitionType::Fade, {}});
  RunUntil([] { return !SceneManager::IsPlayLoad(); });
  SceneManager::ToTitle();
  SceneManager::ToTitle();
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, {}});
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
  Go("Home", 0);
  // Adv, Start and Home: the second call for the title and the shop requested after it built
  // nothing.
  EXPECT_EQ(built, 3);
}

// The title that is being left has its login behind it, and answers no tap.
TEST_F(SceneManagerTest, AChangeThatFailsAtTheTitleLeadsToANewOne) {
  Allow("an answer without sense");
  // Throws where a step would normally return false, so there is no result to ask again for.
  SceneApiLoader::Register("Deck", [] {
    return SceneApi{{[]() -> engine::Routine<bool> { throw std::runtime_error("an answer without sense"); }},
                    {}};
  });
  Go("Start", 0);
  SceneManager::NextScene({"Deck", 2, TransitionType::Fade, {}});
  // Who is on the way to the title isn't asked whether to go there.
  SceneManager::ToTitle();
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
  // The title was built twice and Deck not at all, as its data failed before the scene was loaded.
  EXPECT_EQ(built, 2);
  // The registration is static, so an empty one takes its place for the tests that follow.
  SceneApiLoader::Register("Deck", [] { return SceneApi(); });
}

TEST_F(SceneManagerTest, ASceneThatThrowsLeavesNoBlockedScreen) {
  Allow("no such row");
  failsToStart = true;
  Go("Home", 0);
  // Cleared before the button is pressed, because the title it leads to would throw on its start
  // too.
  failsToStart = false;
  EXPECT_THAT(Press(0), HasSubstr("ゲームデータの取得に失敗しました。"));
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
}

TEST_F(SceneManagerTest, AnInterruptedPurchaseIsOfferedUntilItEnds) {
  Go("Home", 0);
  FrameHooks::PurchaseEvents events;
  // The first function reports a purchase that waits, and the second keeps the callbacks, so the
  // test can play the store's answers itself.
  auto before = std::exchange(FrameHooks::Get().Purchases,
                              {[] { return true; }, [&](auto wanted) { events = std::move(wanted); }});
  SceneManager::CurrentController()->RestorePurchaseFlow();
  EXPECT_THAT(Press(0), HasSubstr("購入を再開します。"));
  events.Failure();
  EXPECT_EQ(Press(0), "購入復元に失敗しました。");
  // Once the failure has been confirmed, the purchase is offered again.
  EXPECT_THAT(Press(0), HasSubstr("購入を再開します。"));

  bool isCompleted = false;
  // This code shows an error and leaves the purchase open, whereas "3000" below counts as success
  // and runs the completion.
  events.ReceiptValidationFailed("3001", [&] { isCompleted = true; });
  EXPECT_THAT(Press(0), HasSubstr("購入レシートの検証に失敗しました。"));
  EXPECT_FALSE(isCompleted);
  events.ReceiptValidationFailed("3000", [&] { isCompleted = true; });
  EXPECT_EQ(Press(0), "購入復元に成功しました。");
  EXPECT_TRUE(isCompleted);
  // The replacement refers to the local events, so the old hooks must be back before the test
  // ends.
  FrameHooks::Get().Purchases = before;
}

TEST_F(SceneManagerTest, EachModeOfTheOverlayReplacesTheLast) {
  auto& overlay = *engine::Loop::FindFirst<LoadingManager>();
  using enum LoadingType;
  // The cases run in order on one overlay, so a layer left over from the mode before would show.
  // None leaves the layers of the mode before it as they were.
  struct {
    LoadingType mode;
    std::vector<std::string> seen;
  } cases[] = {{FullScreen, {"Blocker", "Full"}},
               {LoadingOnly, {"Busy"}},
               {FullScreenAndObject, {"Blocker", "Picture"}},
               {LoadingBarOnly, {"Bar"}},
               {LoadingAndBlocker, {"Blocker", "Busy"}},
               {None, {"Blocker", "Busy"}}};
  for (auto& [mode, expected] : cases) {
    LoadingManager::OpenLoading(mode);
    // Gives the layers time to change before they are counted.
    Run(0.3);
    std::vector<std::string> seen;
    for (auto* layer : overlay.Owner().Children()) {
      // Dialogs isn't one of the loading layers and is left out.
      if (layer->IsActive() && layer->Name() != "Dialogs") seen.push_back(layer->Name());
    }
    EXPECT_EQ(seen, expected) << base::EnumName(mode);
  }
}

TEST_F(SceneManagerTest, TheBarShowsWholeSegmentsAndOneDecimal) {
  LoadingManager::OpenLoading(LoadingType::LoadingBarOnly);
  auto& bar = *engine::Loop::FindFirst<LoadingBarController>();
  // Twenty segments stand for 5 percent each, so 55 shows 11. 99.96 is cut and not rounded, giving
  // 19 segments and 99.9%, so the bar isn't full too early. Values outside 0 to 100 are held at
  // the ends.
  struct {
    float progress;
    int segments;
    const char* text;
  } cases[] = {{55, 11, "55.0%"}, {99.96f, 19, "99.9%"}, {150, 20, "100.0%"}, {-5, 0, "0.0%"}};
  for (auto& [progress, segments, text] : cases) {
    LoadingManager::SetLoadingBarProgress(progress);
    // The bar is read a frame after the progress is set, so the new value has reached its parts.
    engine::Loop::RunFrame();
    int shown = 0;
    for (auto* part : bar.barParts->Children()) shown += part->IsActive();
    EXPECT_EQ(shown, segments) << progress;
    EXPECT_EQ(bar.number->GetText(), text);
  }
  LoadingManager::CloseLoading();
  Run(0.3);
  EXPECT_FALSE(bar.Owner().IsActive());
}

}
