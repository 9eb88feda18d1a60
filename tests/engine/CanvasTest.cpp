/*
 * Builds small screens from text and checks where a Canvas puts them, what is painted, which
 * graphic a tap finds and what watchers hear. The window is 400 by 300 pixels with y going up,
 * while boxes are measured from the top left of a 1080 by 1920 design, so a box around 540,960
 * lies in the middle of the window. Changes to the canvas are checked after a frame has applied
 * them.
 */
#include <gmock/gmock.h>

#include "engine/Ui/Canvas.h"
#include "engine/Ui/Label.h"
#include "engine/View/ScreenMap.h"
#include "engine/View/ViewWatcher.h"
#include "tests/engine/UiFixture.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Scout : ViewWatcher {
  std::vector<std::string>* seen = nullptr;
  void OnEnterView() override { seen->push_back("+" + Owner().Name()); }
  void OnLeaveView() override { seen->push_back("-" + Owner().Name()); }
};

struct CanvasTest : UiFixture {};

TEST_F(CanvasTest, FollowsTheScreen) {
  Object& screen = Build(R"(
Screen hold=fill
  + Canvas match=1
  Corner box=0,0,192,192 hold=left,top
)");
  auto& canvas = *screen.Get<Canvas>();
  // With match at 1 the height decides: 1920 units fill 300 pixels, so 400 pixels are 2560 units
  // wide, and the corner's 192 units make 30 pixels.
  EXPECT_NEAR(canvas.PixelsPerUnit(), 300.0 / 1920, 1e-6);
  EXPECT_NEAR(screen.Size().x, 2560, 0.1);
  Rect corner = canvas.ToScreen(*screen.Child("Corner"));
  EXPECT_NEAR(corner.low.x, 0, 0.01);
  EXPECT_NEAR(corner.low.y, 270, 0.01);
  EXPECT_NEAR(corner.high.x, 30, 0.01);
  Vec2 inside = canvas.ToLocal({15, 285}, *screen.Child("Corner"));
  EXPECT_NEAR(inside.x, 0, 0.1);
  EXPECT_NEAR(inside.y, 0, 0.1);
  canvas.match = 0;
  Loop::RunFrame();
  // Now the width decides: 1080 units fill 400 pixels, which leaves 810 for the height.
  EXPECT_NEAR(screen.Size().x, 1080, 0.1);
  EXPECT_NEAR(screen.Size().y, 810, 0.1);
}

TEST_F(CanvasTest, HangsBeforeItsCamera) {
  Object& eye = Build(R"(
Eye at=5,6,-7 turn=0,90,0
  + Camera projection=Perspective fieldOfView=90 background=#0000FF
  Sign at=0,0,50
    + WorldMesh
)");
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels distance=20
  Red box=0,0,540,1920
    + Image colour=#FF0000
)");
  auto& canvas = *screen.Get<Canvas>();
  canvas.camera = eye.Get<Camera>();
  // Anchored to the left half, so it ends at pixel 200 and the background shows to the right of
  // it.
  screen.Child("Red")->SetAnchors({.anchorMin = {0, 0}, .anchorMax = {0.5f, 1}, .size = {0, 0}});
  Loop::RunFrame();
  EXPECT_EQ(At(100, 150), 0xFF0000FF);
  EXPECT_EQ(At(300, 150), 0x0000FFFF);
  // The eye is turned to look along x, so a canvas 20 before it lies at 5 + 20.
  EXPECT_NEAR(screen.Position().x, 25, 0.001);
  Vec2 middle = canvas.ToLocal({100, 150}, *screen.Child("Red"));
  EXPECT_NEAR(middle.x, 0, 0.1);
  EXPECT_NEAR(middle.y, 0, 0.1);
  // A point of the world, through the camera onto the canvas.
  Vec3 point = canvas.camera->ToScreen({55, 6, -7});
  // The point lies 50 straight before the eye: it falls on the middle of the window, and z holds
  // the distance.
  EXPECT_NEAR(point.x, 200, 0.01);
  EXPECT_NEAR(point.z, 50, 0.01);
  EXPECT_NEAR(canvas.camera->ToWorld(point).x, 55, 0.01);
}

TEST_F(CanvasTest, MasksAndGroupsReachAllBelow) {
  Build(R"(
Screen
  + Canvas scaling=Pixels design=400,300
  Window box=490,910,100,100
    + RectMask
    Shape box=0,0,50,200
      + Image
      + ShapeMask showsShape=false
      Veil box=-500,-500,1000,1000
        + CanvasGroup alpha=0.5
        + Image colour=#FF0000
  Free box=640,910,50,50
    + Image colour=#00FF00
)");
  Loop::RunFrame();
  // The window lies around the middle, 200, 150.
  EXPECT_EQ(At(160, 150), 0x800000FF);
  EXPECT_EQ(At(140, 150), 0x000000FF);
  EXPECT_EQ(At(210, 150), 0x000000FF);
  EXPECT_EQ(At(160, 205), 0x000000FF);
  // Free lies beside the window, so neither its masks nor the group's alpha reach it.
  EXPECT_EQ(At(325, 175), 0x00FF00FF);
}

TEST_F(CanvasTest, TapsFindWhatIsSeenOnTop) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  List box=440,860,200,200
    + RectMask
    Row box=0,0,400,100
      + Image
      Word hold=fill
        + Label blocksTaps=false text=x
    Ghost box=0,100,400,100
      + CanvasGroup blocksTaps=false
      + Image
    Clear box=0,100,100,100
      + Image colour=#00000000
  Raised box=440,860,50,50
    + Canvas order=1
    + Image
  Low box=440,860,200,50
    + Image
  Squeezed box=540,960,10,10 scale=0,1,1
    + Image
)");
  Loop::RunFrame();
  auto name = [&](float x, float y) {
    Graphic* found = ScreenMap::Find({x, y});
    return found ? found->Owner().Name() : "";
  };
  // The label on top lets taps through to the row.
  EXPECT_EQ(name(250, 170), "Row");
  // The row is 400 wide, but the list's mask cuts it off at 300.
  EXPECT_EQ(name(310, 170), "");
  EXPECT_EQ(name(250, 100), "");
  // A graphic without any visible colour still takes taps.
  EXPECT_EQ(name(150, 100), "Clear");
  // Low comes later in the tree, but the canvas with the higher order wins.
  EXPECT_EQ(name(110, 240), "Raised");
  EXPECT_EQ(name(200, 240), "Low");
  Object& row = *screen.Child("List/Row");
  EXPECT_NEAR(ScreenMap::Seen(row)->low.y, 150, 0.01);
  EXPECT_NEAR(ScreenMap::Seen(row)->high.x, 300, 0.01);
  row.SetOffset(row.Offset() + Vec2(0, 100));
  // The row now begins at 250, where the list ends. No frame has run since the move, so Seen has
  // to go by the present place.
  EXPECT_EQ(ScreenMap::Seen(row), std::nullopt);
}

TEST_F(CanvasTest, WatchersLearnWhatComesIntoView) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  List box=540,960,0,0
    Near box=0,0,100,100
    Far box=0,400,100,100
)");
  std::vector<std::string> seen;
  Object& list = *screen.Child("List");
  for (Object* row : list.Children()) row->Add<Scout>().seen = &seen;
  // Watching has to work without drawing too.
  Loop::SetDrawing(false);
  Loop::RunFrame();
  EXPECT_THAT(seen, ElementsAre("+Near"));
  list.Child("Near")->SetActive(false);
  Loop::RunFrame();
  list.Child("Near")->SetActive(true);
  Loop::RunFrame();
  // Hiding a row and showing it again counts as neither leaving nor entering.
  EXPECT_THAT(seen, ElementsAre("+Near"));
  // Moves the rows up by 400, which takes Near out over the top and brings Far to where Near was.
  list.SetOffset(list.Offset() + Vec2(0, 400));
  Loop::RunFrame();
  EXPECT_THAT(seen, ElementsAre("+Near", "-Near", "+Far"));
}

TEST_F(CanvasTest, NothingIsPaintedTwice) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Title box=440,860,200,100
    + Label text=夜 style=small
)");
  auto& label = *screen.Child("Title")->Get<Label>();
  Loop::RunFrame();
  auto calls = [] {
    TestWindow().Show();
    Loop::RunFrame();
    return Graphics::Calls();
  };
  // The label was painted by the frame before, so showing the window again needs no new drawing.
  EXPECT_EQ(calls(), 0);
  label.SetAlpha(0.5f);
  Loop::RunFrame();
  EXPECT_EQ(Stage::Calls(), 1);
}

}
