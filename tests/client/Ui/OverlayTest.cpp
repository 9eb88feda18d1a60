#include "client/Ui/Overlays/CommonCanvasManager.h"
#include "client/Ui/Overlays/ToasterManager.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "engine/Ui/Canvas.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;

namespace {

struct OverlayTest : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    CommonCanvasManager::Initialize();
    ToolTipCanvasManager::Initialize();
  }
};

TEST_F(OverlayTest, TheNewestToastComesNext) {
  auto& manager = *ToasterManager::Instance();
  auto add = [&](const char* text, bool isForce = false) {
    auto& toast = ToasterItem::Create();
    toast.SetText(text);
    manager.AddToaster(toast, isForce);
  };
  auto shown = [&] {
    std::string texts;
    for (auto* toast : manager.Owner().GetAllBelow<ToasterItem>()) texts += toast->content->GetText();
    return texts;
  };
  add("a");
  add("b"), add("c");
  EXPECT_EQ(shown(), "a");
  Run(2);
  EXPECT_EQ(shown(), "a");
  Run(1.1);
  EXPECT_EQ(shown(), "c");
  add("d", true);
  EXPECT_EQ(shown(), "cd");
  // Closed early and more than once, it goes once and takes nobody else along.
  auto c = manager.Owner().GetAllBelow<ToasterItem>().front();
  manager.CloseToaster(*c, false);
  Run(0.3);
  manager.CloseToaster(*c, false);
  Run(0.3);
  EXPECT_EQ(shown(), "d");
  Run(2.6);
  EXPECT_EQ(shown(), "b");
  Run(3.2);
  EXPECT_EQ(shown(), "");
}

TEST_F(OverlayTest, AToastThatIsClosedAsItComesStaysClosed) {
  // Without a manager, which would take it away before anything could show.
  auto& toast = ToasterItem::Create();
  toast.Setting = ToasterSetting{.開く時間 = 2};
  int ends = 0;
  toast.OnCloseEvent.Add([&](auto&) { ++ends; });
  toast.Open();
  Run(0.5);
  toast.Close(false);
  Run(5);
  EXPECT_EQ(toast.Owner().Anchors().pivot, toast.Setting->終了Anker);
  EXPECT_EQ(ends, 1);
}

TEST_F(OverlayTest, ATooltipStaysOnTheScreen) {
  auto* manage = engine::Loop::FindAll<TooltipManage>(true).front();
  auto& board = manage->currentTooltip->Owner();
  struct {
    engine::Vec2 tapped;
    float left, top;
  } cases[] = {{{540, 960}, 320.5f, -1},
               {{800, 960}, 579.5f, -1}, // flipped
               {{20, 960}, 16, -1},
               {{1070, 960}, 1064 - 440, -1},
               {{540, 1900}, 320.5f, 1904}};
  for (auto& [tapped, left, top] : cases) {
    ToolTipCanvasManager::Open("夜勤ドリンク", "スタミナが1回復する。", tapped.x, tapped.y);
    Run(0.1);
    auto place = engine::Canvas::Of(board)->ToScreen(board);
    EXPECT_NEAR(place.low.x, left, 0.1f);
    if (top < 0) {
      EXPECT_NEAR(place.low.y, tapped.y + 60, 0.6f);
    } else {
      EXPECT_NEAR(place.high.y, top, 0.6f);
    }
  }
  Tap({540, 960});
  EXPECT_FALSE(board.IsActive());
  ToolTipCanvasManager::Open("夜勤ドリンク", "", 540, 960);
  EXPECT_FALSE(manage->currentTooltip->content->description->IsActive());
}

}
