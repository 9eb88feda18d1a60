#include "client/Frame/SceneManager.h"

#include <thread>

#include "client/Frame/LoadingManager.h"
#include "client/Frame/Register.h"
#include "client/Frame/SceneBase.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;
using testing::ElementsAre;

namespace {

struct Datum : BridgeDatumBase {
  std::string fresh, chosen;
  Datum(std::string fresh, std::string chosen = "") : fresh(std::move(fresh)), chosen(std::move(chosen)) {}
  void AddBridgeDatum(const BridgeDatumBase& bridge) override {
    fresh = dynamic_cast<const Datum&>(bridge).fresh;
  }
};

// What the scene that stands was given, and where the way back leads.
std::string told;
std::vector<std::string> way;
bool failsToList = false;

struct Controller : SceneBase {
  void ListupPrefetchAsset(const Vorn::BridgeData& data) override {
    auto* datum = data.As<Datum>();
    told = datum ? datum->fresh + "/" + datum->chosen : data.As<std::string>() ? *data.As<std::string>() : "";
    if (failsToList) throw std::runtime_error("no such file");
  }
  void OnStart() override {
    way.clear();
    for (auto& info : *OldBridgeData) way.push_back(info.SceneName);
  }
};

struct SceneManagerTest : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterFrame();
    failsToList = false;
    engine::Scenes::SetSource([](const std::string&) {
      return [] {
        auto& scene = engine::Object::Create("Scene");
        scene.tag = "SceneController";
        Instantiate<engine::Object>("ui/Dialogs", &scene);
        scene.Add<Controller>();
      };
    });
    Instantiate<engine::Object>("frame/Frame").KeepOverScenes();
  }

  // Frames until the change is over and the new scene is seen.
  static void Finish() {
    for (int frame = 0; frame < 300 && (SceneManager::IsCovered() || frame < 2); ++frame) Step();
    ASSERT_FALSE(SceneManager::IsCovered());
  }
  // Scenes are prepared on another thread.
  static void Step() {
    engine::Loop::RunFrame();
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  static void Go(const std::string& name, int32_t depth, Vorn::BridgeData data = {},
                 TransitionType type = TransitionType::Fade) {
    SceneManager::NextScene({name, depth, type, std::move(data)});
    Finish();
    ASSERT_EQ(engine::Scenes::Current(), name);
  }
  void Press(int32_t id) {
    ASSERT_TRUE(DialogManager::Instance()->IsOpen());
    DialogManager::Instance()->CurrentDialog->OnClick(id);
    Step();
  }
};

TEST_F(SceneManagerTest, TheWayBackHoldsOnlyWhatLiesAbove) {
  Go("Home", 0);
  Go("Gacha", 3);
  EXPECT_THAT(way, ElementsAre("Home"));
  Go("GachaResult", 2);
  EXPECT_THAT(way, ElementsAre("Home")) << "the gacha lies deeper than its result";
  Go("Side", -1);
  EXPECT_THAT(way, ElementsAre("Home", "GachaResult"));
  Go("Deck", 4);
  EXPECT_THAT(way, ElementsAre("Home", "GachaResult")) << "a negative depth is never remembered";

  EXPECT_TRUE(SceneManager::BackScene());
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "GachaResult");
  EXPECT_THAT(way, ElementsAre("Home"));
  Go("Home", 0);
  EXPECT_THAT(way, ElementsAre());
  EXPECT_FALSE(SceneManager::BackScene());
}

TEST_F(SceneManagerTest, OneChangeAtATimeAndTapsWait) {
  SceneManager::NextScene({"Home", 0, TransitionType::Veil, std::string("hello")});
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, {}});
  EXPECT_TRUE(SceneManager::IsPlayLoad());
  auto* taps = engine::Loop::Find("Taps");
  ASSERT_TRUE(taps);
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Home");
  EXPECT_EQ(told, "hello");
  Step();
  EXPECT_FALSE(taps->IsActive());
  EXPECT_EQ(LoadingManager::State(), LoadingType::None);
}

TEST_F(SceneManagerTest, WhatTheSceneNeedsIsAskedForUntilItComes) {
  static int calls, failures;
  calls = 0, failures = 2;
  SceneApiLoader::Register("Shop", [] {
    struct Steps {
      static engine::Routine<> Ask(SceneApi::Failed failed) {
        co_await engine::NextFrame();
        ++calls;
        if (failures > 0 && failures--) failed();
      }
    };
    return SceneApi{{Steps::Ask, Steps::Ask}, [] { return std::make_shared<Datum>("lineup"); }};
  });
  Go("Home", 0);
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, std::make_shared<Datum>("old", "skins")});
  for (int i = 0; i < 200 && !DialogManager::Instance()->IsOpen(); ++i) Step();
  EXPECT_EQ(calls, 1) << "the second call is not made after a failure";
  Press(1);
  for (int i = 0; i < 200 && !DialogManager::Instance()->IsOpen(); ++i) Step();
  Press(1);
  Finish();
  EXPECT_EQ(engine::Scenes::Current(), "Shop");
  EXPECT_EQ(calls, 4);
  EXPECT_EQ(told, "lineup/skins");

  failures = 1;
  SceneManager::NextSceneWithManualFadeOut({"Shop", 1, TransitionType::Fade, {}});
  for (int i = 0; i < 200 && !DialogManager::Instance()->IsOpen(); ++i) Step();
  Press(0);
  for (int i = 0; i < 200 && engine::Scenes::Current() != "Start"; ++i) Step();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
  EXPECT_FALSE(SceneManager::CanBack() || SceneManager::IsCovered());
}

TEST_F(SceneManagerTest, ASceneCanKeepTheCoverButNotOverAFailure) {
  SceneManager::NextSceneWithManualFadeOut({"Adv", 2, TransitionType::Fade, {}});
  for (int i = 0; i < 200 && SceneManager::IsPlayLoad(); ++i) Step();
  Run(1);
  EXPECT_TRUE(SceneManager::IsCovered());
  SceneManager::FadeOut();
  Finish();

  failsToList = true;
  SceneManager::NextSceneWithManualFadeOut({"Adv", 2, TransitionType::Fade, {}});
  Finish();
  ASSERT_TRUE(DialogManager::Instance()->IsOpen());
  failsToList = false;
  Press(0);
  for (int i = 0; i < 200 && engine::Scenes::Current() != "Start"; ++i) Step();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
}

TEST_F(SceneManagerTest, AReturnToTheTitleWaitsForTheChange) {
  Go("Home", 0);
  SceneManager::NextScene({"Shop", 1, TransitionType::Fade, {}});
  SceneManager::ToTitle();
  Finish();
  for (int i = 0; i < 200 && engine::Scenes::Current() != "Start"; ++i) Step();
  EXPECT_EQ(engine::Scenes::Current(), "Start");
  EXPECT_FALSE(SceneManager::CanBack() || SceneManager::IsCovered());
}

TEST_F(SceneManagerTest, TheBarShowsWholeSegmentsAndOneDecimal) {
  LoadingManager::OpenLoading(LoadingType::LoadingBarOnly);
  auto& bar = *engine::Loop::FindFirst<LoadingBarController>();
  struct {
    float progress;
    int segments;
    const char* text;
  } cases[] = {{55, 11, "55.0%"}, {99.96f, 19, "99.9%"}, {150, 20, "100.0%"}, {-5, 0, "0.0%"}};
  for (auto& [progress, segments, text] : cases) {
    LoadingManager::SetLoadingBarProgress(progress);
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
