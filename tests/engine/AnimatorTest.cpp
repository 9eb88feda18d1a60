/*
 * Drives an Animator frame by frame over a small scene and checks its states, clips, events and
 * error texts. The fixture keeps clips, controller and scene as texts in a MemorySource, a Bundle
 * builds the scene from them, and Pass runs frames of a tenth of a second. Lantern is the
 * component that the clips write to, and it records what reached it.
 */
#include "engine/Motion/Animator.h"
#include "engine/Core/Loop.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/View/MaterialText.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Lantern : Component {
  float glow = 0;
  Colour colour;
  std::string word;
  std::shared_ptr<Material> material;
  std::vector<std::string> heard;
  // Counts the rounds of writing, so that a test can tell an unchanged value from one written
  // again.
  int writes = 0;
  FIELDS(glow, colour, word, material)
  void Say(std::string what) { heard.push_back(what); }
  // Makes Say callable by name from a clip's event, as FIELDS makes the members reachable for its
  // columns.
  OPERATIONS(Say)
  void OnFieldsWritten() override { ++writes; }
};

struct AnimatorTest : testing::Test {
  std::shared_ptr<MemorySource> source = std::make_shared<MemorySource>();
  std::shared_ptr<Bundle> bundle;
  Object* object = nullptr;

  void SetUp() override {
    RegisterComponent<Animator>("Animator");
    RegisterComponent<Lantern>("Lantern");
    // Blink has a tick at both ends of its loop, which matters for counting events, and Flare
    // doesn't loop, so it has an end to leave by.
    source->Put("clips.txt", R"(# Comments
clip Off 1
time                0      1
Lamp:Lantern.glow   0      0
clip Blink .4 loop
time                0      .2     .4
ease                lin    lin    lin
Lamp:Lantern.glow   0      1      0
Lamp:Lantern.word   dark   bright dark
Lamp:offset.x       0      20     0
event               tick   Lamp:Lantern.Say(half way)  tick
clip Flare .5
time                    0      .5
ease                    lin    lin
Lamp:Lantern.colour.a   1      0
Lamp:scale              1      2
)");
    // Each layer begins in its first state, Off and Calm, and runs on its own. Light's states play
    // the clips of the same name.
    source->Put("lamp.txt", R"(clips clips
flag On
trigger Fire
number Pace 1
layer Light
state Off
  when On go Blink
  when Fire go Flare
state Blink speed=Pace
  when not On go Off
state Flare
  end go Off
layer Second
state Calm
state Wild
)");
    source->Put("scene.txt", R"(Post
  + Animator controller=lamp
  Lamp box=0,0,10,10
    + Lantern
)");
    bundle = std::make_shared<Bundle>(source);
  }
  void TearDown() override {
    // Takes out errors that a test left behind, so that the next one doesn't find them.
    Template::TakeErrors();
    Loop::Reset();
  }
  Animator& Build() {
    object = &bundle->FindTemplate("scene")->Build();
    return *object->Get<Animator>();
  }
  Lantern& Lamp() { return *object->GetBelow<Lantern>(); }
  static void Pass(int frames) {
    for (int i = 0; i < frames; ++i) Loop::RunFrame(0.1);
  }
};

TEST_F(AnimatorTest, ParametersLeadFromStateToState) {
  Animator& animator = Build();
  // Building alone enters no state; the first frame does.
  EXPECT_EQ(animator.Current().state, "");
  animator.SetFlag("On", true);
  Pass(1);
  EXPECT_EQ(animator.Current().state, "Blink") << "set before the first step";
  Pass(2);
  EXPECT_FLOAT_EQ(Lamp().glow, 1);
  EXPECT_EQ(Lamp().word, "bright");
  EXPECT_FLOAT_EQ(Lamp().Owner().Offset().x, 20);
  animator.SetNumber("Pace", 2);
  Pass(3);
  // Time counts in lengths of the clip: 0.2 seconds at speed 1 and 0.3 at speed 2 make 0.8, which
  // is twice the 0.4 of Blink.
  EXPECT_NEAR(animator.Current().time, 2, 0.001f) << "time goes on past the clip's end";
  animator.SetFlag("On", false);
  Pass(1);
  EXPECT_EQ(animator.Current().state, "Off");
  EXPECT_TRUE(animator.IsIn("Calm", 1));
}

TEST_F(AnimatorTest, ATriggerIsSpentAndAClipEnds) {
  Animator& animator = Build();
  Pass(1);
  animator.SetTrigger("Fire");
  Pass(1);
  EXPECT_TRUE(animator.IsIn("Flare"));
  Pass(4);
  // The frame that entered Flare showed its time 0, so four more reach 0.4 of 0.5 seconds. That is
  // 0.8 of the way: alpha falls from 1 to 0.2, and the scale grows from 1 to 1.8.
  EXPECT_NEAR(Lamp().colour.a, 0.2f, 0.001f);
  EXPECT_THAT(Lamp().Owner().LocalScale(), testing::Eq(Vec3(1.8f)));
  Pass(2);
  EXPECT_TRUE(animator.IsIn("Off"));
  // Off has no column for alpha, so the 0 can only come from Flare's end, shown before the state
  // was left.
  EXPECT_FLOAT_EQ(Lamp().colour.a, 0) << "the last moment was shown";
  Pass(3);
  // Had the trigger stayed set, Flare would have begun again.
  EXPECT_TRUE(animator.IsIn("Off"));
}

TEST_F(AnimatorTest, EventsAreHeardOnceARound) {
  Animator& animator = Build();
  int ticks = 0;
  animator.happened.Add([&](const std::string& word) { ticks += word == "tick"; });
  animator.Play("Blink");
  // Without the flag, Blink would go to Off at the next step.
  animator.SetFlag("On", true);
  Pass(1);
  EXPECT_EQ(ticks, 1);
  Pass(4);
  // At 0.4 seconds the end of one round meets the start of the next, and their two ticks are heard
  // as one.
  EXPECT_EQ(ticks, 2);
  Pass(4);
  EXPECT_EQ(ticks, 3);
  EXPECT_THAT(Lamp().heard, ElementsAre("half way", "half way"));
  Loop::RunFrame(40.1);
  EXPECT_EQ(ticks, 4) << "a late frame doesn't repeat what it missed";
}

TEST_F(AnimatorTest, PlayStartsAgainOrGoesOn) {
  Animator& animator = Build();
  animator.Play("Flare");
  Pass(4);
  animator.Play("Flare", 0, false);
  // The first of the four frames shows time 0, so 0.3 of 0.5 seconds have passed. With false, Play
  // leaves a state that is already running alone; without it the state starts over.
  EXPECT_NEAR(animator.Current().time, 0.6f, 0.001f);
  animator.Play("Flare");
  EXPECT_FLOAT_EQ(animator.Current().time, 0);
  animator.Play("Nowhere");
  // An unknown state changes nothing.
  EXPECT_TRUE(animator.IsIn("Flare"));
  animator.Play("Wild", 1);
  EXPECT_TRUE(animator.IsIn("Wild", 1));
  EXPECT_FLOAT_EQ(animator.ClipLength("Blink"), 0.4f);
  EXPECT_EQ(animator.Current().clip->name, "Flare");
}

TEST_F(AnimatorTest, ShowingAgainRestarts) {
  Animator& animator = Build();
  animator.SetFlag("On", true);
  Pass(3);
  object->SetActive(false);
  Pass(1);
  object->SetActive(true);
  EXPECT_EQ(animator.Current().state, "");
  Pass(1);
  // The flag was set before hiding, yet the layer rests in Off and not in Blink, so hiding resets
  // the parameters too.
  EXPECT_TRUE(animator.IsIn("Off"));
}

TEST_F(AnimatorTest, WhatStandsStillIsNotWritten) {
  Build();
  Pass(1);
  int writes = Lamp().writes;
  Pass(5);
  // Off holds the glow at 0, so after the first frame there is nothing new to write.
  EXPECT_EQ(Lamp().writes, writes);
}

TEST_F(AnimatorTest, FaultsNameFileAndLine) {
  struct {
    std::string path, text, error;
  } cases[] = {
      {"clips.txt", "clip Off 1\ntime 0 1\nLamp:Lantern.glow 1\n", "clips.txt:3: 2 columns expected"},
      {"clips.txt", "clip Off 1\ntime 0 1\nease soft hard\n", "clips.txt:3: no such ease: hard"},
      {"clips.txt", "clip Off 1\ntime 0 1\nLamp:Lantern.heat 1 2\n", "clips.txt:3: no such member"},
      {"clips.txt", "clip Off 1\ntime 0 1\nLamp:Lantern.colour 1 2\n", "has 4 numbers"},
      {"clips.txt", "clip Off 1\ntime 0 1\nevent . Lamp:Lantern.Shout()\n", "clips.txt:3: no such operation"},
      {"lamp.txt", "state A\n  when On go A\n", "lamp.txt:2: no such parameter: On"},
      {"lamp.txt", "state A\n  end go B\n", "lamp.txt:2: no such state: B"},
      {"scene.txt", "Post\n  + Animator controller=lamp\n  Lamp\n    + Lantern material=lamp\n",
       "scene.txt:4: no such material: lamp"},
  };
  for (auto& one : cases) {
    auto files = std::make_shared<MemorySource>();
    // Copies the fixture's files and replaces only the one with the fault, so the error can't come
    // from another.
    for (auto& path : source->List()) files->Put(path, path == one.path ? one.text : *source->Read(path));
    std::string found;
    try {
      Bundle broken(files);
      // Reads the faulty controller directly, with its path, which the error has to name.
      if (one.path == "lamp.txt") Controller(one.text, one.path, broken);
      ClipBook book(*files->Read("clips.txt"), "clips.txt");
      broken.FindTemplate("scene")->Build();
      // Some faults are thrown and others are gathered while the scene is built; found takes
      // either kind.
      for (auto& error : Template::TakeErrors()) found += error.Text();
    } catch (const std::exception& error) {
      found = error.what();
    }
    EXPECT_THAT(found, HasSubstr(one.error)) << one.text;
  }
}

}
