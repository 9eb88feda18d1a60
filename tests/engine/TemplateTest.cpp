#include "engine/Files/Template.h"
#include "engine/Core/Loop.h"
#include "engine/Core/RecordText.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Theme.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Plan {
  float hours = 1;
  Vec2 place{0, 0};
  FIELDS(hours, place)
};

struct Lamp : Component {
  Colour light;
  base::Text caption;
  float power = 1;
  Handle<Object> shade;
  Handle<Lamp> twin;
  std::vector<Handle<Object>> bulbs;
  std::vector<int> watts;
  std::optional<Plan> plan;
  FIELDS(light, caption, power, shade, twin, bulbs, watts, plan)
};

struct TemplateTest : testing::Test {
  std::shared_ptr<MemorySource> source = std::make_shared<MemorySource>();
  std::unique_ptr<Bundle> bundle;

  void SetUp() override {
    RegisterComponent<Lamp>("Lamp");
    Theme::Load("accent = #FFD23A\nmain = accent\nlayer-Model = 8");
    Template::TakeErrors();
  }
  void TearDown() override { Loop::Reset(); }
  Object& Build(std::string_view text) {
    source->Put("test.txt", std::string(text));
    bundle = std::make_unique<Bundle>(source);
    return bundle->FindTemplate("Test")->Build();
  }
  std::vector<std::string> Errors() {
    std::vector<std::string> texts;
    for (auto& error : Template::TakeErrors()) texts.push_back(error.Text());
    return texts;
  }
};

TEST_F(TemplateTest, BuildsObjectsComponentsAndReferences) {
  // shade and twin name objects that come later in the text, so they can be resolved only once
  // those exist. Corner/Second is looked up from Room, even though Corner is off; a dot means the
  // component's own object.
  Object& room = Build(R"(
# A room
Room
  + Lamp caption="two\nlines" light=main@0.5 shade=Shade twin=Corner/Second
  Corner off
    Second
      + Lamp power=2.5 shade=.
  Shade layer=3 tag=t turn=90
)");
  EXPECT_THAT(Errors(), ElementsAre());
  auto& lamp = *room.Get<Lamp>();
  EXPECT_EQ(lamp.caption, "two\nlines");
  EXPECT_EQ(lamp.light, Colour::FromHex(0xFFD23A, 0.5f));
  EXPECT_EQ(lamp.shade->Name(), "Shade");
  EXPECT_EQ(lamp.twin->power, 2.5f);
  EXPECT_EQ(lamp.twin->shade->Name(), "Second");
  EXPECT_FALSE(room.Child("Corner")->ActiveSelf());
  EXPECT_NEAR(room.Child("Shade")->LocalAngles().z, 90, 0.01f);
}

TEST_F(TemplateTest, ContinuesLinesRepeatsChildrenAndReadsLists) {
  Object& room = Build(R"(
Room layer=Model
  + Lamp bulbs=Ring/*,Cord/Plug \
      watts=40,,60
  Ring
    Bulb times=2
  Wall
    Cord
      Plug layer=Cellar
)");
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr(":9: no such layer: Cellar")));
  std::vector<std::string> names;
  for (auto& bulb : room.Get<Lamp>()->bulbs) names.push_back(bulb->Name());
  EXPECT_THAT(names, ElementsAre("Bulb1", "Bulb2", "Plug"));
  EXPECT_THAT(room.Get<Lamp>()->watts, ElementsAre(40, 0, 60));
  EXPECT_EQ(room.layer, 8);
}

TEST_F(TemplateTest, ReadsRecordsAndNamesWithAnUnderscore) {
  auto& lamp = *Build(R"(
Room
  + Lamp _power=2 plan=place=3;4
  Corner
    + Lamp plan=days=1
)")
                    .Get<Lamp>();
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr(":5: no such member: days=1")));
  EXPECT_EQ(lamp.power, 2);
  // The text gives only place, so hours keeps the default of its member.
  EXPECT_EQ(lamp.plan->hours, 1);
  EXPECT_EQ(lamp.plan->place, Vec2(3, 4));
}

TEST_F(TemplateTest, BoxesAreHeldWhenTheParentGrows) {
  Object& screen = Build(R"(
Screen hold=fill
  Bar box=28,24,1024,100 hold=top,width
    Badge box=984,-10,50,50 hold=right,top
  Middle box=490,910,100,100
)");
  Object& canvas = Object::Create("canvas");
  // The boxes fit a parent of 1080 by 1920. Bar keeps 28 on both sides: 1280 - 56 = 1224 wide,
  // with its middle at 2000 - 24 - 50 = 1926. Badge stays 10 beyond Bar's right edge: 1252 + 10 -
  // 25 = 1237. Middle, without a hold, stays centred.
  canvas.SetAnchors({.pivot = {0, 0}, .size = {1280, 2000}});
  screen.SetParent(&canvas);
  EXPECT_EQ(screen.Size(), Vec2(1280, 2000));
  EXPECT_EQ(screen.Child("Bar")->Size(), Vec2(1224, 100));
  EXPECT_EQ(screen.Child("Bar")->Position(), Vec3(640, 1926, 0));
  EXPECT_EQ(screen.Child("Bar/Badge")->Position(), Vec3(1237, 1961, 0));
  EXPECT_EQ(screen.Child("Middle")->Position(), Vec3(640, 1000, 0));
}

TEST_F(TemplateTest, IncludedTemplatesAreChangedByName) {
  source->Put("parts/button.txt", R"(
Button box=0,0,200,100
  + Lamp caption=none power=3
  Label hold=fill
    + Lamp caption=inner
)");
  // Start overrides only what it names: its Lamp gets a new caption and keeps power 3. A child is
  // added only with the word new; otherwise an unknown name is a fault.
  Object& root = Build(R"(
Root box=0,0,1000,1000
  Start from=parts/button box=100,100,400,100
    + Lamp caption=start
    Label
      + Lamp power=7
    New new
    Lable
)");
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr("txt:8: no such child to change: Lable")));
  Object& start = *root.Child("Start");
  EXPECT_EQ(start.Get<Lamp>()->caption, "start");
  EXPECT_EQ(start.Get<Lamp>()->power, 3);
  EXPECT_EQ(start.Child("Label")->Get<Lamp>()->caption, "inner");
  EXPECT_EQ(start.Child("Label")->Get<Lamp>()->power, 7);
  EXPECT_EQ(start.Child("Label")->Size(), Vec2(400, 100));
  EXPECT_NE(start.Child("New"), nullptr);
}

TEST_F(TemplateTest, FaultsNameTheirLineAndTheRestStands) {
  Object& root = Build(R"(Root
  + Lamp power=much
  + Lamb
  + Lamp glow=1
  + Lamp twin=Nobody
  Child box=1,2
  Circle from=test
      Lost
)");
  // Unordered, because the test doesn't lay down when each kind of fault is found. The text is
  // stored as test.txt, so from=test includes itself.
  EXPECT_THAT(Errors(), testing::UnorderedElementsAre(
                            HasSubstr("txt:2: a number expected"), HasSubstr("txt:3: no such component"),
                            HasSubstr("txt:4: Lamp has no \"glow\""), HasSubstr("txt:5: no such object"),
                            HasSubstr("txt:6: 4 numbers"), HasSubstr("txt:7: includes itself"),
                            HasSubstr("txt:8: indented")));
  EXPECT_NE(root.Child("Child"), nullptr);
}

}
