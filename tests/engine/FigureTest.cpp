#include "engine/Figures/Figure.h"
#include "engine/Core/Loop.h"
#include "engine/Figures/Attire.h"
#include "engine/View/Camera.h"
#include "engine/View/Stage.h"
#include "tests/engine/TestWindow.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

// A doll with one leg, one arm that holds a stick, and a braid.
constexpr std::string_view Doll = R"(scale 1
clips long
bone body - 0 0
bone leg body 0 0
bone foot_near leg 0 100
bone arm body 0 -100
bone weapon arm 50 0
bone head body 0 -150
bone braid head 0 0
part leg leg -10 0 20 100
part weapon weapon -5 -100 10 100
part head head -20 -40 40 40
swap head.joy head -20 -40 40 40
sole foot_near 0 10 0
mark Efx_Point_Center body 0 -50
mark Efx_Point_Ground ground 0 0
)";

struct FigureTest : testing::Test {
  std::shared_ptr<Bundle> bundle;
  Object* object = nullptr;
  Figure* figure = nullptr;
  Animator* animator = nullptr;

  void SetUp() override {
    auto source = std::make_shared<MemorySource>();
    auto paint = [&](std::string side, uint32_t colour) {
      auto png = Pixels::Plain(4, 4, colour).ToPng();
      std::string file(png.begin(), png.end());
      for (auto part : {"leg", "weapon", "head", "head.joy"}) source->Put(side + "/" + part + ".png", file);
      source->Put(side + "/figure.txt", std::string(Doll));
    };
    paint("front", 0xFF0000FF), paint("back", 0x00FF00FF), paint("front-right", 0x0000FFFF);
    source->Put("clips/stances.txt", "stance long\n  leg 30  weapon 10\nstance home\n  weapon 90\n"
                                     "trail braid 0 1 .05 40\n");
    source->Put("clips.txt", R"(clip Stand 1 loop
time      0     .5    1
leg       0     50    0
clip Jump 1 cut
time      0     .5    1
ease      lin   lin   lin
body.y    0     -200  0
body.x    0     100   100
look      joy   joy   plain
clip Rest 1 rest
time      0     1
leg       0     0
)");
    source->Put("doll.txt", "clips clips\nstate Stand\nstate Jump\nstate Rest\n");
    bundle = std::make_shared<Bundle>(source);
    Bundle::SetBuiltIn(bundle);
    object = &Object::Create("doll");
    animator = &object->Add<Animator>();
    animator->controller = Controller::Load(*bundle, "doll");
    figure = &object->Add<Figure>();
    figure->SetLook(FigureLook::Load(*bundle, "front"));
    ASSERT_TRUE(figure->GetLook() && animator->controller);
    EXPECT_EQ(animator->kind, "long");
  }
  void TearDown() override {
    Loop::Reset();
    Bundle::SetBuiltIn(std::make_shared<Bundle>(std::make_shared<MemorySource>()));
  }
  static void Pass(int frames) {
    for (int i = 0; i < frames; ++i) Loop::RunFrame(0.05);
  }
  Pose At(std::string_view clip, float seconds) const {
    auto& view = figure->GetLook()->View(FigureSide::Front);
    Pose pose =
        ClipPose(*animator->controller->FindClip(clip, ""), view, &Stances::Of(*bundle)->stances.at("long"))
            .At(seconds);
    pose.Settle(view);
    return pose;
  }
};

TEST_F(FigureTest, StandsOnItsSolesAndHoldsItsWeaponStill) {
  auto& view = figure->GetLook()->View(FigureSide::Front);
  for (float seconds : {0.0f, 0.2f, 0.5f, 0.9f}) {
    Pose pose = At("Stand", seconds);
    EXPECT_NEAR(pose.Locate(view, view.FindBone("foot_near")).At({0, 10}).y, 0, 0.01f) << seconds;
    EXPECT_NEAR(pose.Locate(view, view.FindBone("weapon")).angle, 10, 0.01f) << seconds;
    EXPECT_NEAR(pose.Locate(view, view.FindBone("foot_near")).angle, 0, 0.01f) << seconds;
  }
  Pose high = At("Jump", 0.5f);
  EXPECT_NEAR(high.Locate(view, view.FindBone("foot_near")).At({0, 10}).y, -200, 0.01f);
}

TEST_F(FigureTest, ItsMarksMoveWithIt) {
  animator->Play("Jump");
  Pass(11);
  Object* centre = figure->Mark("Efx_Point_Center");
  ASSERT_TRUE(centre);
  // Half-way up, 50 above the body's joint, which the bent leg holds 110 above the sole at most.
  EXPECT_NEAR(centre->Position().x, 100, 0.5f);
  EXPECT_GT(centre->Position().y, 320);
  EXPECT_NEAR(figure->Mark("Efx_Point_Ground")->Position().y, 0, 0.01f);
  figure->Mark("Character1_Reference")->SetLocalPosition({0, 30, 0});
  Pass(1);
  EXPECT_NEAR(figure->Mark("Efx_Point_Ground")->Position().y, 30, 0.01f);
}

TEST_F(FigureTest, GlidesIntoANewClipUnlessThatCuts) {
  Pass(20);
  Object* centre = figure->Mark("Efx_Point_Center");
  animator->Play("Rest");
  Pass(1);
  float before = centre->Position().y;
  Pass(8);
  EXPECT_GT(std::abs(centre->Position().y - before), 1) << "the relaxed stance is reached by and by";
  animator->Play("Jump");
  figure->Hold(0.2f);
  float held = centre->Position().y;
  Pass(4);
  EXPECT_FLOAT_EQ(centre->Position().y, held);
  Pass(4);
  EXPECT_GT(centre->Position().y, held + 50);
}

TEST_F(FigureTest, ShowsTheSideThatTheCameraSees) {
  Stage::Open(TestWindow());
  auto& camera = Object::Create("camera").Add<Camera>();
  camera.projection = Projection::Flat;
  camera.height = 300;
  camera.Owner().SetLocalPosition({0, 60, -100});
  figure->hasShadow = false;
  struct {
    float yaw;
    FigureSide side;
    uint32_t colour;
  } cases[] = {{-135, FigureSide::Front, 0xFF0000},
               {-45, FigureSide::Back, 0x00FF00},
               {135, FigureSide::FrontRight, 0x0000FF},
               {45, FigureSide::BackRight, 0x00FF00},
               // Straight away: the last side is kept.
               {0, FigureSide::BackRight, 0x00FF00},
               {180, FigureSide::FrontRight, 0x0000FF}};
  animator->speed = 0;
  for (auto& one : cases) {
    object->SetLocalAngles({0, one.yaw, 0});
    Pass(2);
    EXPECT_EQ(figure->Side(), one.side) << one.yaw;
    Vec3 head = camera.ToScreen(object->Position() + Vec3(0, 260, 0));
    uint32_t found = 0;
    Pixels pixels = Graphics::Read();
    for (int y = 0; y < pixels.height && !found; ++y) found = pixels.At(int(head.x), y) >> 8;
    EXPECT_EQ(found, one.colour) << one.yaw;
  }
}

TEST_F(FigureTest, WritingIsNeverMirrored) {
  Stage::Open(TestWindow());
  auto& camera = Object::Create("camera").Add<Camera>();
  camera.projection = Projection::Flat;
  camera.height = 300;
  camera.Owner().SetLocalPosition({0, 0, -100});
  figure->hasShadow = false;
  animator->speed = 0;
  // Red on the left, green on the right.
  auto png = Pixels{4, 1, {255, 0, 0, 255, 255, 0, 0, 255, 0, 255, 0, 255, 0, 255, 0, 255}}.ToPng();
  for (auto [part, leftFacingRight] :
       {std::pair<std::string, uint32_t>{"writing", 0xFF0000}, {"coat", 0x00FF00}}) {
    auto source = std::make_shared<MemorySource>();
    source->Put("beast/" + part + ".png", std::string(png.begin(), png.end()));
    source->Put("beast/figure.txt", "bone body - 0 0\npart " + part + " body -100 -100 200 200\n");
    Bundle beast(source);
    figure->SetLook(FigureLook::Load(beast, "beast"));
    for (auto [yaw, colour] : {std::pair{-135.0f, 0xFF0000u}, {135.0f, leftFacingRight}}) {
      object->SetLocalAngles({0, yaw, 0});
      Pass(2);
      Pixels pixels = Graphics::Read();
      EXPECT_EQ(pixels.At(int(camera.ToScreen({-60, 0, 0}).x), pixels.height / 2) >> 8, colour)
          << part << yaw;
    }
  }
}

TEST_F(FigureTest, WearsAttireWhileThatIsShown) {
  constexpr uint32_t Own = 0xFF0000, Worn = 0xFFFF00;
  Stage::Open(TestWindow());
  auto& camera = Object::Create("camera").Add<Camera>();
  camera.projection = Projection::Flat;
  camera.height = 300;
  camera.Owner().SetLocalPosition({0, 150, -100});
  object->SetLocalAngles({0, 180, 0});
  figure->hasShadow = false;
  animator->speed = 0;
  auto count = [&](uint32_t colour) {
    Pass(2);
    Pixels pixels = Graphics::Read();
    int found = 0;
    for (int y = 0; y < pixels.height; ++y) {
      for (int x = 0; x < pixels.width; ++x) found += pixels.At(x, y) >> 8 == colour;
    }
    return found;
  };
  int bare = count(Own);

  // Each is as large as the head and lies where that does.
  struct {
    std::string part, bone;
    bool covers;
  } cases[] = {
      {"head", "head", true}, {"cap", "head", true}, {"behind", "head", false}, {"cap", "wing", false}};
  for (auto& [part, bone, covers] : cases) {
    auto source = std::make_shared<MemorySource>();
    auto png = Pixels::Plain(4, 4, Worn << 8 | 0xFF).ToPng();
    source->Put("front/" + part + ".png", {png.begin(), png.end()});
    source->Put("front/figure.txt",
                "bone " + bone + " - 0 0\npart " + part + " " + bone + " -20 -40 40 40\n");
    Bundle wardrobe(source);
    auto& attire = Object::Create("attire").Add<Attire>();
    attire.piece = FigureLook::Load(wardrobe, "front");
    attire.Owner().SetParent(figure->Mark("Efx_Point_Center"));
    EXPECT_EQ(count(Worn) > 0, covers) << part << " on " << bone;
    EXPECT_EQ(count(Own) < bare, covers) << part << " on " << bone;
    attire.Owner().Destroy();
    EXPECT_EQ(count(Own), bare) << part << " on " << bone;
  }
}

TEST_F(FigureTest, FaultsNameFileAndLine) {
  std::pair<std::string, std::string> cases[] = {
      {"bone arm body 0 0\n", "front/figure.txt:1: no such bone: body"},
      {"bone body - 0\n", "front/figure.txt:1: more words expected"},
      {"bone body - 0 0\npart nose body 0 0 4 4\n", "front/figure.txt:2: there is no picture"},
      {"scale 0\n", "front/figure.txt:1: a scale is larger than 0"},
  };
  for (auto& [text, error] : cases) {
    try {
      ReadFigureView(text, "front/figure.txt", *bundle);
      ADD_FAILURE() << text;
    } catch (const std::invalid_argument& found) {
      EXPECT_THAT(found.what(), testing::HasSubstr(error));
    }
  }
}

}
