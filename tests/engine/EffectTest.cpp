#include "engine/Effects/Effect.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/Image.h"
#include "engine/View/Stage.h"
#include "tests/engine/TestWindow.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct EffectTest : testing::Test {
  std::vector<std::string> calls;

  void SetUp() override {
    auto source = std::make_shared<MemorySource>();
    source->Put("effects.txt", R"(colour beyond #FFC830
rainbow #FF0000 #00FF00
burst 1 foe mark=.35
  glow n=4 ring=100 fan=360 size=10 life=.55 c=elem a=1>0
  glow same n=4 every=.2 life=.2 x=0~100 size=20
  shake size=10 life=.5
round 1 own loop
  glow n=2 every=.5 life=.8 size=10
wait 1 screen hold mark=.5
  glow size=10
keep 1 own stay
  glow size=10
turn 1 foe
  fill w=20 h=20 x=-30
  unit x=0|40@.3 flat c=#00FF00
web 1 ui
  fill net n=4 ring=100 fan=360 w=30 h=30 every=.2 life=.75
@Hit_Burst burst
)");
    Bundle::SetBuiltIn(std::make_shared<Bundle>(source));
  }
  void TearDown() override {
    Loop::Reset();
    Bundle::SetBuiltIn(std::make_shared<Bundle>(std::make_shared<MemorySource>()));
  }
  Effect& Play(std::string name, Object* parent = nullptr) {
    auto& effect = Object::Create("effect", parent).Add<Effect>();
    effect.marked.Add([this] { calls.push_back("marked"); });
    effect.ended.Add([this] { calls.push_back("ended"); });
    effect.Play(std::move(name));
    return effect;
  }
  static void Pass(int frames) {
    for (int i = 0; i < frames; ++i) Loop::RunFrame(0.1);
  }
};

TEST_F(EffectTest, ParticlesKeepTheirNumbers) {
  Effect& effect = Play("Hit_Burst");
  auto at = [&](std::size_t i) { return effect.Particles().at(i); };
  ASSERT_EQ(effect.Particles().size(), 5u);
  EXPECT_EQ(effect.MostParticles(), 8u);
  // Evenly around, from the gap in the middle of the fan on; y points up.
  EXPECT_NEAR(at(0).place.x, 100 * std::cos(glm::radians(-135.0f)), 0.01f);
  EXPECT_NEAR(at(0).place.y, -100 * std::sin(glm::radians(-135.0f)), 0.01f);
  float x = at(4).place.x;
  Pass(5);
  ASSERT_EQ(effect.Particles().size(), 5u);
  EXPECT_EQ(at(4).id, 1002u) << "its second layer's third particle";
  EXPECT_NE(at(4).place.x, x);
  EXPECT_LT(at(0).colour.a, 0.1f);
  Pass(2);
  ASSERT_EQ(effect.Particles().size(), 1u);
  EXPECT_EQ(at(0).id, 1003u);
}

TEST_F(EffectTest, TellsItsMarkAndItsEnd) {
  Effect& effect = Play("burst");
  effect.atEnd = EffectEnd::Destroy;
  Handle<Object> object = effect.Owner();
  Pass(3);
  EXPECT_THAT(calls, ElementsAre());
  Pass(1);
  EXPECT_THAT(calls, ElementsAre("marked"));
  Pass(7);
  EXPECT_THAT(calls, ElementsAre("marked", "ended"));
  EXPECT_FALSE(object);

  Effect& hidden = Play("burst");
  hidden.atEnd = EffectEnd::Hide;
  Pass(11);
  EXPECT_FALSE(hidden.Owner().ActiveSelf());
  hidden.Owner().SetActive(true);
  EXPECT_FLOAT_EQ(hidden.Time(), 0) << "showing it again restarts it";
  EXPECT_FALSE(hidden.IsOver());
}

TEST_F(EffectTest, RepeatsStaysOrWaitsUntilItIsReleased) {
  Effect &round = Play("round"), &wait = Play("wait"), &keep = Play("keep");
  Pass(26);
  EXPECT_EQ(round.Particles().size(), 2u);
  EXPECT_FLOAT_EQ(wait.Time(), 0.5f);
  EXPECT_FLOAT_EQ(keep.Time(), 1);
  EXPECT_THAT(calls, ElementsAre("marked"));
  for (Effect* effect : {&round, &wait, &keep}) effect->Release();
  Pass(1);
  EXPECT_TRUE(round.IsOver() && keep.IsOver());
  EXPECT_FALSE(wait.IsOver());
  Pass(5);
  EXPECT_TRUE(wait.IsOver());
}

TEST_F(EffectTest, WhatItShookReturnsToItsPlace) {
  Object& scene = Object::Create("scene");
  scene.SetLocalPosition({5, 6, 0});
  Effect& effect = Play("burst");
  effect.shaken = scene;
  Pass(2);
  EXPECT_GT(glm::length(scene.LocalPosition() - Vec3(5, 6, 0)), 0.5f);
  effect.Owner().SetActive(false);
  EXPECT_NEAR(glm::length(scene.LocalPosition() - Vec3(5, 6, 0)), 0, 0.001f);
}

TEST_F(EffectTest, DrawsWhatItPlaysOnItself) {
  Stage::Open(TestWindow());
  auto& canvas = Object::Create("canvas").Add<Canvas>();
  canvas.scaling = CanvasScale::Pixels;
  Object& piece = Object::Create("piece", &canvas.Owner());
  piece.SetSize({20, 20});
  piece.Add<Image>().SetColour({1, 0, 0, 1});
  auto at = [](int x) { return Graphics::Read().At(200 + x, 150) >> 8; };
  Pass(1);
  EXPECT_EQ(at(0), 0xFF0000u);
  Effect& effect = Play("turn", &piece);
  Pass(1);
  EXPECT_EQ(at(0), 0x00FF00u);
  EXPECT_EQ(at(-30), 0xFFFFFFu);
  Pass(3);
  EXPECT_EQ(at(0), 0u);
  EXPECT_EQ(at(40), 0x00FF00u);
  effect.Owner().Destroy();
  Pass(1);
  EXPECT_EQ(at(0), 0xFF0000u);
}

TEST_F(EffectTest, ANetJoinsEveryTwoLivingParticles) {
  Stage::Open(TestWindow());
  auto& canvas = Object::Create("canvas").Add<Canvas>();
  canvas.scaling = CanvasScale::Pixels;
  Play("web", &canvas.Owner());
  // The particles are the corners of a square. Each of these places lies on one side or one diagonal.
  auto lines = [] {
    auto picture = Graphics::Read();
    int count = 0;
    for (auto [x, y] : {std::pair{0, 71}, {0, -71}, {71, 0}, {-71, 0}, {30, 30}, {30, -30}}) {
      count += picture.At(200 + x, 150 + y) >> 8 != 0;
    }
    return count;
  };
  Pass(7);
  EXPECT_EQ(lines(), 6);
  Pass(2);
  EXPECT_EQ(lines(), 3) << "the first one has gone";
}

TEST_F(EffectTest, FaultsNameFileAndLine) {
  std::pair<std::string, std::string> cases[] = {
      {"burst 1 sky\n", "book:1: foe, own, ui or screen expected"},
      {"burst 1 foe\n  glow sise=4\n", "book:2: a layer has no sise"},
      {"burst 1 foe\n  glow size=4>x\n", "book:2: a number expected"},
      {"burst 1 foe\n  glow n=500\n", "book:2: a count goes from 1 to 120"},
      {"burst 1 foe\n  glow n=9 rows=3,4\n", "book:2: the rows don't hold"},
      {"burst 1 foe\n@Hit bang\n", "book:2: no such effect: bang"},
      {"  glow\n", "book:1: NAME SECONDS PLACE expected"},
  };
  for (auto& [text, error] : cases) {
    try {
      EffectBook(text, "book");
      ADD_FAILURE() << text;
    } catch (const std::invalid_argument& found) {
      EXPECT_THAT(found.what(), HasSubstr(error));
    }
  }
}

TEST_F(EffectTest, TheGamesOwnEffectsCanBeRead) {
  auto text = FolderSource("content").Read("effects.txt");
  ASSERT_TRUE(text);
  EffectBook book(*text, "effects.txt");
  EXPECT_GE(book.Names().size(), 59u);
  EXPECT_EQ(book.Find("Hit_Slash_01"), book.Find("hit.blade"));
}

}
