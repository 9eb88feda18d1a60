/*
 * Checks the life of objects and components, from creation through copies, parents and anchors to
 * destruction and scene changes. A witness component writes each callback it gets to a shared
 * list, and the tests take that list out piece by piece, so each comparison sees only what
 * happened since the last one. Frames are run by hand, which separates what happens at once from
 * what waits for the frame.
 */
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> calls;

struct Witness : Component {
  Handle<Object> friendly;
  Handle<Witness> other;
  std::vector<Handle<Object>> crowd;
  float weight = 1;
  bool diesWhenCreated = false;
  // The copy tests rest on these members reaching the twin, diesWhenCreated included: it has to be
  // set before the copy's OnCreated runs.
  FIELDS(friendly, other, crowd, weight, diesWhenCreated)

  void Say(std::string what) { calls.push_back(Owner().Name() + " " + what); }
  void OnCreated() override {
    Say("created");
    if (diesWhenCreated) Owner().Destroy();
  }
  void OnEnabled() override { Say("enabled"); }
  void OnStarted() override { Say("started"); }
  void OnFrame() override { Say("frame"); }
  void OnDisabled() override { Say("disabled"); }
  void OnDestroyed() override { Say("destroyed"); }
};

struct EngineTest : testing::Test {
  void SetUp() override { calls.clear(); }
  void TearDown() override { Loop::Reset(); }
  // Hands over the calls so far and leaves the list empty for the next step.
  std::vector<std::string> Take() { return std::exchange(calls, {}); }
};

using ObjectTest = EngineTest;

TEST_F(ObjectTest, CallbacksComeInTheirOrder) {
  Object& parent = Object::Create("parent");
  Object& child = Object::Create("child", &parent);
  parent.SetActive(false);
  child.Add<Witness>();
  EXPECT_THAT(Take(), ElementsAre()) << "a hidden object's components sleep";
  parent.SetActive(true);
  EXPECT_THAT(Take(), ElementsAre("child created", "child enabled"));
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("child started", "child frame"));
  parent.SetActive(false);
  // Hiding what is hidden already tells nobody. Showing it again brings neither a second created
  // nor a second started.
  parent.SetActive(false);
  parent.SetActive(true);
  EXPECT_THAT(Take(), ElementsAre("child disabled", "child enabled"));
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("child frame"));
}

TEST_F(ObjectTest, TheDestroyedLeaveAtOnceAndDieWithTheFrame) {
  Object& parent = Object::Create("parent");
  Object& object = Object::Create("gone", &parent);
  Handle<Witness> witness = object.Add<Witness>();
  base::Event<> event;
  int heard = 0;
  event.Add(witness->Life(), [&] { ++heard; });
  Take();
  // The object leaves its parent, Find and the event at once, but its last callbacks wait for the
  // frame. Until then the handle still reaches it, and only Lives() tells that it is on its way
  // out.
  object.Destroy();
  event();
  EXPECT_EQ(heard, 0);
  EXPECT_TRUE(parent.Children().empty());
  EXPECT_EQ(Loop::Find("gone"), nullptr);
  EXPECT_TRUE(witness);
  EXPECT_FALSE(witness.Lives());
  EXPECT_THAT(Take(), ElementsAre());
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("gone disabled", "gone destroyed"));
  EXPECT_FALSE(witness);
  EXPECT_THROW(witness->Say(""), NoEntity);
}

TEST_F(ObjectTest, WhoDiesWhileCreatedGetsNoFurtherCallback) {
  Object& original = Object::Prepare("fly");
  // A prepared object sleeps, so the flag can be set after Add, and the original itself never
  // reports anything. The copy dies inside its first callback and hears of no enabling, disabling
  // or destruction.
  original.Add<Witness>().diesWhenCreated = true;
  original.Copy();
  EXPECT_THAT(Take(), ElementsAre("fly(Clone) created"));
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre());
  original.Destroy();
}

// A handle still reaches it until the frame ends.
TEST_F(ObjectTest, WhatIsPutBelowTheDestroyedStaysAsleep) {
  Object& original = Object::Prepare("original");
  original.Add<Witness>();
  Object& moved = Object::Create("moved");
  moved.Add<Witness>();
  Object& gone = Object::Create("gone");
  Take();
  gone.Destroy();
  gone.Add<Witness>();
  Object::Create("new", &gone).Add<Witness>();
  original.Copy(&gone);
  moved.SetParent(&gone);
  // Only moved was awake before, so only it has something to end. The three witnesses added below
  // or on gone were never created and so get no destroyed either.
  EXPECT_THAT(Take(), ElementsAre("moved disabled"));
  Loop::RunFrame();
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("moved destroyed"));
  original.Destroy();
}

TEST_F(ObjectTest, ReferencesInsideACopyLeadIntoTheCopy) {
  Object& outside = Object::Create("outside");
  Object& tree = Object::Create("tree");
  Object& leaf = Object::Create("leaf", &tree);
  auto& witness = tree.Add<Witness>();
  witness.friendly = outside;
  witness.other = leaf.Add<Witness>();
  // One reference into the tree and one out of it: in the copy the first has to lead to the copy's
  // own leaf, the second still to outside.
  witness.crowd = {leaf, outside};
  witness.weight = 3;
  Object& copy = tree.Copy();
  auto& twin = *copy.Get<Witness>();
  EXPECT_EQ(copy.Name(), "tree(Clone)");
  EXPECT_EQ(twin.friendly, Handle<Object>(outside));
  EXPECT_EQ(&twin.other->Owner(), copy.Child("leaf"));
  EXPECT_THAT(twin.crowd, ElementsAre(Handle<Object>(copy.Child("leaf")), Handle<Object>(outside)));
  EXPECT_EQ(twin.weight, 3);
}

TEST_F(ObjectTest, FramesFollowTheirAnchors) {
  Object& canvas = Object::Create("canvas");
  canvas.SetAnchors({.pivot = {0, 0}, .size = {1000, 2000}});
  Object& bar = Object::Create("bar", &canvas);
  bar.SetAnchors(
      {.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .offset = {0, -10}, .size = {-40, 100}});
  Object& badge = Object::Create("badge", &bar);
  badge.SetAnchors(
      {.anchorMin = {1, 0}, .anchorMax = {1, 0}, .pivot = {1, 0}, .offset = {-5, 5}, .size = {20, 20}});
  // The bar spans the canvas less 40, so 960, and hangs 10 below the top at 1990. It reaches from
  // 20 to 980 and down to 1890; the badge sits 5 inside its lower right corner, at 975, 1895.
  EXPECT_EQ(bar.Size(), Vec2(960, 100));
  EXPECT_EQ(bar.Position(), Vec3(500, 1990, 0));
  EXPECT_EQ(badge.Position(), Vec3(975, 1895, 0));
  canvas.SetSize({1100, 2000});
  EXPECT_EQ(badge.Position(), Vec3(1075, 1895, 0));
  bar.SetLocalScale({0, 1, 1});
  // The bar's width is now 1060, so the badge lies 530 - 5 = 525 right of the bar's pivot. With
  // the scale at 0 the way back through the bar gives 0 instead of a division by zero, and 0 - 525
  // remains.
  EXPECT_EQ(badge.ToLocal({0, 0, 0}).x, -525) << "a tree that is squeezed flat breaks nothing";
}

TEST_F(ObjectTest, SceneChangesTearDownTheOldFirst) {
  Scenes::SetSource([](const std::string& name) {
    // Captures the name by value, because the builder runs after the source has returned.
    return std::function<void()>([name] { Object::Create(name).Add<Witness>(); });
  });
  auto await = [](auto load) {
    while (!load->IsReady()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  };
  Object& lasting = Object::Create("lasting");
  lasting.KeepOverScenes();
  await(Scenes::Load("first"));
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("first created", "first enabled", "first started", "first frame"));

  // Loaded but held: the scene gets ready, yet frames go on with the first one until Release. The
  // old scene then has its last callbacks before the new one is created.
  auto held = Scenes::Load("second", true);
  auto discarded = Scenes::Load("never");
  discarded->Discard();
  await(held);
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("first frame"));
  held->Release();
  Loop::RunFrame();
  EXPECT_THAT(Take(), ElementsAre("first disabled", "first destroyed", "second created", "second enabled",
                                  "second started", "second frame"));
  EXPECT_EQ(Scenes::Current(), "second");
  EXPECT_NE(Loop::Find("lasting"), nullptr);
}

TEST_F(ObjectTest, TheSceneAskedForLastStays) {
  base::Promise<int> gate;
  Scenes::SetSource([gate](const std::string& name) {
    // Keeps the slow scene loading until the gate is set, so that it gets ready only after fast
    // has had its frame. Fast can finish meanwhile because the two load side by side.
    if (name == "slow") gate.GetTask().Result();
    return std::function<void()>();
  });
  auto slow = Scenes::Load("slow"), fast = Scenes::Load("fast");
  while (!fast->IsReady()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  Loop::RunFrame();
  gate.Set(1);
  while (!slow->IsReady()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  // Two frames give the late scene its chance to take over, which it must not do.
  Loop::RunFrame();
  Loop::RunFrame();
  EXPECT_EQ(Scenes::Current(), "fast");
}

}
