/*
 * Draws small scenes into the test window and checks single pixels, counted from the lower left.
 * The pictures go into the fixture's source before Build, so templates can name them as sprites.
 * With the camera called Eye a unit is a pixel, and the point x, y of the world appears at 200 +
 * x, 150 + y. Colours are written as red, green, blue and alpha.
 */
#include "engine/Draw/GraphicsCard.h"
#include "engine/Ui/Canvas.h"
#include "engine/View/WorldLine.h"
#include "engine/View/WorldSprite.h"
#include "tests/engine/UiFixture.h"

using namespace engine;

namespace {

// Plain pictures of 10 by 10 pixels by the name of their colour.
struct ViewTest : UiFixture {
  void SetUp() override {
    UiFixture::SetUp();
    for (auto& [name, colour] :
         {std::pair{"red.png", 0xFF0000FFu}, {"green.png", 0x00FF00FFu}, {"blue.png", 0x0000FFFFu}}) {
      auto png = Pixels::Plain(10, 10, colour).ToPng();
      source->Put(name, std::string(png.begin(), png.end()));
    }
  }
};

// A camera whose units are the window's pixels, with its middle at 0, 0.
constexpr std::string_view Eye = "Eye at=0,0,-100\n  + Camera projection=Flat height=300\n";

TEST_F(ViewTest, TheNearerCoversTheFartherAndOrderBoth) {
  Build(std::string(Eye) + R"(
Near at=0,0,10
  + WorldSprite sprite=red scale=4
Far at=10,0,50
  + WorldSprite sprite=green scale=4
Top at=0,10,90
  + WorldSprite sprite=blue scale=2 order=1
Hidden layer=3
  + WorldSprite sprite=blue scale=100 order=9
Eye2
  + Camera projection=Flat height=300 layers=3 order=-1
)");
  // Everything but layer 3, so Hidden stays out of this picture. Red and green both cover 200,135,
  // where red is nearer; blue is the farthest, but its order puts it on top.
  Loop::Find("Eye")->Get<Camera>()->layers = {~Layers::Only(3).bits};
  Loop::RunFrame();
  EXPECT_EQ(At(200, 135), 0xFF0000FF);
  EXPECT_EQ(At(225, 150), 0x00FF00FF);
  EXPECT_EQ(At(200, 160), 0x0000FFFF);
  EXPECT_EQ(At(20, 20), 0x000000FF);
}

TEST_F(ViewTest, ThingsOnACanvasStandAmongItsElements) {
  Build(std::string(Eye) + R"(
Screen
  + Canvas camera=Eye scaling=Pixels distance=50
  Low box=490,910,100,100
    + Image colour=#00FF00
  Thing box=540,960,0,0
    + WorldSprite sprite=red scale=6
  High box=540,910,100,100
    + Image colour=#0000FF
)");
  // Boxes are shifted by 340,810: Low covers x from 150 to 250 and High from 200 to 300. The
  // sprite reaches from 170 to 230, so it shows at 190 over Low and is hidden at 210 by High.
  Loop::RunFrame();
  EXPECT_EQ(At(160, 150), 0x00FF00FF);
  EXPECT_EQ(At(190, 150), 0xFF0000FF);
  EXPECT_EQ(At(210, 150), 0x0000FFFF);
}

TEST_F(ViewTest, ACamerasPictureIsShownAndChangedByPasses) {
  Build(R"(
Screen
  + Canvas scaling=Pixels
  Picture box=440,860,100,100
    + RawImage camera=Eye
Eye at=0,0,-10
  + Camera projection=Flat height=10 picture=50,50 background=#0000FF layers=1
Model layer=1
  + WorldSprite sprite=red scale=0.5
)");
  Loop::RunFrame();
  EXPECT_EQ(At(150, 200), 0xFF0000FF);
  EXPECT_EQ(At(110, 160), 0x0000FFFF);
  auto& camera = *Loop::Find("Eye")->Get<Camera>();
  Mesh veil;
  // Covers the left half of the picture, which the window shows at x from 100 to 150. The callback
  // refers to list, and list to this mesh, so frames may run only while both exist.
  veil.AddQuad({{-1, -1}, {0, 1}}, {{0, 0}, {1, 1}});
  DrawList list;
  list.Add({.mesh = &veil, .colour = {0, 1, 0}});
  camera.drawn.Add([&](const View& view) { Graphics::Draw({.target = view.target}, list); });
  Loop::RunFrame();
  EXPECT_EQ(At(110, 160), 0x00FF00FF);
  EXPECT_EQ(At(160, 200), 0xFF0000FF);
}

TEST_F(ViewTest, LinesFaceTheCamera) {
  Object& eye = Build("Eye turn=90,0,0 at=0,100,0\n  + Camera projection=Flat height=300\n");
  auto& line = eye.Add<WorldLine>();
  // On the ground, seen from above.
  line.SetPoints({{-50, 0, 20}, {50, 0, 20}});
  // The points are in the world, although the line belongs to the camera's object. Looking down, z
  // runs up the window, so the line fills y from 160 to 180.
  line.startWidth = line.endWidth = 20;
  Loop::RunFrame();
  EXPECT_EQ(At(200, 170), 0xFFFFFFFF);
  EXPECT_EQ(At(200, 150), 0x000000FF);
  EXPECT_EQ(At(270, 170), 0x000000FF);
}

TEST_F(ViewTest, TexturesEndWithoutAFrameThatIsShown) {
  auto texture = std::make_shared<Texture>(Pixels::Plain(8, 8, 0xFF0000FF));
  unsigned name = texture->Name();
  ASSERT_TRUE(glIsTexture(name));
  texture.reset();
  // No frame is run here; the texture must be gone from the driver all the same.
  Stage::Shoot();
  EXPECT_FALSE(glIsTexture(name));
}

}
