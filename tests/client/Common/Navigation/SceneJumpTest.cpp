/*
 * Drives CheckToScene with words and looks at the scene that stands afterwards. The source builds
 * the same bare controller under whatever name is asked for, so a jump is judged by the current
 * scene's name and by the BridgeData its controller was given. Jump wraps one request: it sends
 * the word, sees whether a load began, and waits until the cover is gone.
 */
#include "client/Api/Shop/ShopBridgeDatum.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Frame/Register.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneDepths.h"
#include "client/Frame/SceneManager.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;
using VORN::ShopCategory;

namespace {

struct Controller : SceneBase {
  using SceneBase::BridgeData;
};

// A program that has every scene but the gacha's.
struct SceneJumpTest : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterFrame();
    Instantiate<engine::Object>("frame/Frame").KeepOverScenes();
    // Home has a depth here and still leads nowhere as a jump word, so a registered depth alone is
    // not enough.
    for (auto* name : {"CardList", "Shop", "ScenarioList", "Mission", "Home"}) SceneDepths::Register(name, 1);
    engine::Scenes::SetSource([](const std::string&) {
      return [] {
        auto& scene = engine::Object::Create("Scene");
        scene.tag = "SceneController";
        scene.Add<Controller>();
      };
    });
  }

  // Where the jump has led; empty when it asked for nothing.
  static std::string Jump(const char* name, const char* value = nullptr) {
    ToSceneController::CheckToScene(name, value);
    // Without a load there is no change to wait for, and the current name would be that of the
    // scene before.
    if (!SceneManager::IsPlayLoad()) return "";
    RunUntil([] { return !SceneManager::IsCovered(); });
    return engine::Scenes::Current();
  }
};

TEST_F(SceneJumpTest, OnlyKnownWordsLeadToScenesThatExist) {
  Allow("There is no scene Gacha");
  for (auto* name : {"CardList", "ScenarioList", "Mission", "Shop"}) {
    EXPECT_EQ(Jump(name), name);
    EXPECT_EQ(Jump(name), "") << "it stands already";
  }
  for (auto* name : {"Gacha", "Home", "cardlist", ""}) EXPECT_EQ(Jump(name), "") << name;

  int opened = 0;
  Destinations::Register("Oshirase", [&](auto&) { ++opened; });
  EXPECT_EQ(Jump("Oshirase"), "");
  EXPECT_EQ(opened, 1);
  // The handler holds a reference to the local counter, so it must be taken out before the test
  // returns.
  Destinations::Register("Oshirase", nullptr);
}

TEST_F(SceneJumpTest, TheShopOpensOnTheNamedPageWithFreshWares) {
  SceneApiLoader::Register("Shop", [] {
    auto wares = std::make_shared<ShopBridgeDatum>();
    // One ware marks the loaded datum; it must arrive together with the page that the jump chose.
    wares->ShopLineupInfos.push_back(VORN::ShopLinenupInfo{});
    return SceneApi{{}, [wares] { return wares; }};
  });
  struct {
    const char* value;
    std::optional<ShopSelectLineup> page;
  } cases[] = {{"Skin", {{ShopCategory::SetSkin, ShopSubCategory::None}}},
               {"Dia", {{ShopCategory::Normal, ShopSubCategory::Dia}}},
               {"Vip", std::nullopt},
               {nullptr, std::nullopt}};
  for (auto& [value, page] : cases) {
    // The shop has to be left between cases, because a jump to the scene that stands asks for
    // nothing and would keep the old datum.
    Jump("Mission");
    Jump("Shop", value);
    auto* datum = engine::Loop::FindFirst<Controller>()->BridgeData.As<ShopBridgeDatum>();
    ASSERT_TRUE(datum);
    EXPECT_EQ(datum->SelectLineup, page);
    EXPECT_EQ(datum->ShopLineupInfos.size(), 1u);
  }
}

}
