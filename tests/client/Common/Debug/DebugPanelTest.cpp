/*
 * Drives the debug panel by touch and checks that its rows write to the flags and sizes of the
 * battle, then tests two helpers for layers and sprites. The panel is opened and closed by a tap
 * near the corner, and its rows are found by their captions. Options and flags are shared
 * instances that outlast a test.
 */
#include "client/Common/Debug/DebugPanel.h"

#include "base/Home.h"
#include "client/Common/Parts/SpriteExtensions.h"
#include "client/Frame/Modules.h"
#include "core/Tools/Util.h"
#include "tests/client/Ui/UiScreen.h"

namespace Vorn {

struct Debugging : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterModules();
    panel = &DebugPanel::CreateObject();
    Run(0.1);
  }
  // The caption must match exactly. An unknown one throws, so a renamed row fails with its name
  // instead of a null access.
  DebugRow& Row(std::string_view name) {
    for (auto* row : panel->rows->GetAllBelow<DebugRow>()) {
      if (row->name->GetText() == name) return *row;
    }
    throw std::out_of_range(std::string(name));
  }

  DebugPanel* panel = nullptr;
};

TEST_F(Debugging, APanelSwitchesWhatItLists) {
  auto& options = DebugPanelOptions::Instance();
  Tap({70, 40});
  Run(0.1);
  ASSERT_TRUE(panel->list->IsActive());
  // The picture is written only if the variable names a folder; no check depends on it.
  if (auto* folder = std::getenv("VORN_SHOTS")) {
    auto png = engine::Stage::Shoot().ToPng();
    base::ReplaceFile(std::filesystem::path(folder) / "debug-panel.png", png);
  }
  Tap(Middle(Row("無敵").toggle->Owner()));
  EXPECT_TRUE(BattleDebugFlags::Instance().無敵フラグ);
  EXPECT_FALSE(options.Battle無限);

  Row("X").number->SetText("6");
  // An empty text is no number, so Y keeps its 7.
  Row("Y").number->SetText("");
  EXPECT_EQ(Battle::CombatZone::DefaultSizeX, 6);
  EXPECT_EQ(Battle::CombatZone::DefaultSizeY, 7) << "nothing has been written yet";

  Tap(Middle(Row("TimerStop").button->Owner())); // without a battle
  int switched = 0;
  options.ToggleShowMultiLog = [&] { ++switched; };
  Tap(Middle(Row("マルチコマンド受信ログ表示").button->Owner()));
  // The callback holds a reference to a local counter and must be gone before that counter is.
  options.ToggleShowMultiLog = nullptr;
  EXPECT_EQ(switched, 1);

  Tap({70, 40});
  EXPECT_FALSE(panel->list->IsActive());
  Tap({70, 40});
  EXPECT_TRUE(Row("無敵").toggle->IsOn());
  options.Battle無敵 = false, options.ZoneX = 5;
}

TEST_F(Debugging, LayersReachAllBelow) {
  auto &top = engine::Object::Create("top"), &below = engine::Object::Create("below", &top);
  below.SetActive(false);
  // With false the layer stays on the top object; without it, the whole tree follows.
  Util::SetLayer(&top, 3, false);
  EXPECT_EQ(below.layer, 0);
  Util::SetLayer(&top, 4);
  EXPECT_EQ(top.layer, 4);
  EXPECT_EQ(below.layer, 4) << "hidden ones, too";
  Util::SetLayer<engine::Object>(nullptr, 1);
}

TEST(SpriteExtensions, MeasureWithinTheTextureAndAroundThePivot) {
  auto texture = std::make_shared<engine::Texture>(engine::Pixels::Plain(40, 20, 0xFFFFFFFF));
  // The sprite spans 10 to 30 of 40 across, hence 0.25 to 0.75, and the first 10 of 20 rows, hence
  // 0.5 to 1, as v grows upwards. The pivot lies in the middle of the lower edge, so x runs from
  // -10 to 10 and y from 0 to 10.
  engine::Sprite sprite{.texture = texture, .x = 10, .y = 0, .width = 20, .height = 10, .pivot = {0.5f, 0}};
  EXPECT_EQ(SpriteExtensions::UV(sprite), (engine::Rect{{0.25f, 0.5f}, {0.75f, 1}}));
  EXPECT_EQ(SpriteExtensions::ToPivotRect(sprite), (engine::Rect{{-10, 0}, {10, 10}}));
  EXPECT_EQ(SpriteExtensions::ToMesh(sprite).Bounds().uv, SpriteExtensions::UV(sprite));
}

}
