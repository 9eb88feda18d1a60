/*
 * Runs tweens on one object by stepping the loop by hand and compares positions and callbacks with
 * values worked out from the time passed. Pass moves time on in tenths of a second, and Say makes
 * callbacks that write to a shared list, so the order of that list is the order of the calls. Most
 * movements are linear to keep the numbers simple, and checks of an end often pass a frame more
 * than the duration needs, which leaves room for rounding.
 */
#include "base/Utf.h"
#include "engine/Core/Loop.h"
#include "engine/Motion/Tweens.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct TweenTest : testing::Test {
  Object& object = Object::Create("moved");
  std::vector<std::string> calls;

  void TearDown() override { Loop::Reset(); }
  std::function<void()> Say(std::string what) {
    return [this, what] { calls.push_back(what); };
  }
  // Frames of a tenth of a second.
  void Pass(int frames) {
    for (int i = 0; i < frames; ++i) Loop::RunFrame(0.1);
  }
  float X() const { return object.LocalPosition().x; }
};

TEST_F(TweenTest, EveryEaseLeadsFromStartToEnd) {
  for (auto& ease : base::EnumEntries<Ease>) {
    EXPECT_FLOAT_EQ(Eased(ease.value, 0), 0) << ease.name;
    EXPECT_FLOAT_EQ(Eased(ease.value, 1), 1) << ease.name;
    // A step of 0.0001 may change the value by no more than 0.01, which catches gaps between the
    // pieces of an ease.
    for (float t : {0.25f, 0.5f, 0.999f}) {
      EXPECT_NEAR(Eased(ease.value, t), Eased(ease.value, t - 0.0001f), 0.01f) << ease.name << " jumps";
    }
  }
  EXPECT_FLOAT_EQ(Eased(DefaultEase, 0.5f), 0.75f);
  EXPECT_GT(Eased(Ease::OutBack, 0.6f), 1.05f);
  EXPECT_LT(Eased(Ease::InQuint, 0.5f), 0.05f);
}

TEST_F(TweenTest, OnlyAKillIsToldAsOne) {
  int kills = 0;
  auto count = [&] { ++kills; };
  MoveXTo(object, 10, 0.01f).OnKill(count);
  Loop::RunFrame();
  Tween endless = Shake(object, 5, 1).SetLoops(Endless).OnKill(count);
  // Two kills count: this one, although it completes the tween, and that of the endless shake by
  // KillTweens. The first movement has ended by itself and isn't told, nor is the second kill of
  // the shake.
  MoveYTo(object, 10, 1).OnKill(count).Kill(true);
  KillTweens(object);
  endless.Kill();
  EXPECT_EQ(kills, 2);
}

TEST_F(TweenTest, MovesFromWhereItsTargetStandsWhenItBegins) {
  // The start is read after the delay, not at this call: x is 5 by then, and 0.4 seconds later it
  // is 5 + 0.4 * 5 = 7.
  MoveXTo(object, 10, 1).SetEase(Ease::Linear).SetDelay(0.2f).OnStart(Say("start")).OnEnd(Say("end"));
  object.SetLocalPosition({5, 7, 0});
  Pass(2);
  EXPECT_THAT(calls, ElementsAre("start"));
  Pass(4);
  EXPECT_NEAR(X(), 7, 0.001f);
  EXPECT_FLOAT_EQ(object.LocalPosition().y, 7) << "other axes are left alone";
  Pass(7);
  EXPECT_FLOAT_EQ(X(), 10);
  EXPECT_THAT(calls, ElementsAre("start", "end"));
}

TEST_F(TweenTest, MovementsAddUp) {
  MoveXTo(object, 100, 1).SetEase(Ease::Linear);
  MoveBy(object, {0, 10, 0}, 1).SetEase(Ease::Linear);
  // After half a second the two relative movements have added 5 each, which makes 10. They must
  // add to the position instead of setting it, or one would wipe out the other.
  MoveBy(object, {0, 5, 0}, 0.5f).SetEase(Ease::Linear);
  Pass(5);
  EXPECT_NEAR(object.LocalPosition().y, 10, 0.001f);
  Pass(6);
  EXPECT_NEAR(object.LocalPosition().y, 15, 0.001f);
  EXPECT_FLOAT_EQ(X(), 100);
}

TEST_F(TweenTest, TurnsTheShortWay) {
  object.SetLocalAngles({0, 0, 170});
  TurnTo(object, -170, 1).SetEase(Ease::Linear);
  // From 170 to -170 is 20 degrees by way of 180, so half the time leads to 180 and not to 0. The
  // sign there may be either.
  Pass(5);
  EXPECT_NEAR(std::abs(object.LocalAngles().z), 180, 0.1f);
}

TEST_F(TweenTest, LoopsFromTheStartOrBackAndForth) {
  // After 0.7 seconds the second round is 0.2 of 0.5 on its way back: 10 - 4 = 6. The endless
  // tween further down starts over from 0 instead, and so stands at 4 after the same time.
  Tween tween = MoveXTo(object, 10, 0.5f).SetEase(Ease::Linear).SetLoops(2, Repeat::BackAndForth);
  Pass(7);
  EXPECT_NEAR(X(), 6, 0.001f);
  Pass(4);
  EXPECT_NEAR(X(), 0, 0.001f);
  EXPECT_FALSE(tween.IsActive());
  tween = MoveXTo(object, 10, 0.5f).SetEase(Ease::Linear).SetLoops(Endless);
  Pass(7);
  EXPECT_NEAR(X(), 4, 0.001f);
  tween.Kill(true);
  EXPECT_NEAR(X(), 4, 0.001f) << "an endless tween has no end to go to";
}

TEST_F(TweenTest, GoesOnWhileHiddenAndEndsWithItsOwner) {
  Object& other = Object::Create("other");
  MoveXTo(object, 10, 0.3f);
  object.SetActive(false);
  CallLater(other, 0.2f, Say("never"));
  // Moves one object but belongs to the other, so it ends with the owner before its delay is over
  // and x never heads for 99.
  MoveXTo(object, 99, 1).SetOwner(other).SetDelay(0.4f);
  Pass(1);
  other.Destroy();
  Pass(9);
  EXPECT_FLOAT_EQ(X(), 10);
  EXPECT_THAT(calls, ElementsAre());
}

TEST_F(TweenTest, ASequencePlaysItsPartsInTheirPlaces) {
  // The parts lie at 0 to 0.2, the call at 0.2, the wait up to 0.4, and the second movement at 0.4
  // to 0.6. Join starts along with that one and lasts until 0.8, which is when the whole ends.
  // Insert counts from the start of the sequence.
  Tween sequence = Sequence(object)
                       .Append(MoveXTo(object, 10, 0.2f).SetEase(Ease::Linear))
                       .Call(Say("there"))
                       .Wait(0.2f)
                       .Append(MoveXTo(object, 20, 0.2f).SetEase(Ease::Linear).OnEnd(Say("moved")))
                       .Join(MoveYTo(object, 8, 0.4f).SetEase(Ease::Linear))
                       .Insert(0.1f, Tweens::Call(object, Say("inserted")))
                       .OnEnd(Say("end"))
                       .Pause();
  Pass(3);
  EXPECT_FLOAT_EQ(X(), 0);
  sequence.Resume();
  Pass(3);
  EXPECT_FLOAT_EQ(X(), 10);
  EXPECT_THAT(calls, ElementsAre("inserted", "there"));
  Pass(2);
  EXPECT_NEAR(X(), 15, 0.01f);
  Pass(4);
  EXPECT_THAT(object.LocalPosition(), Vec3(20, 8, 0));
  EXPECT_THAT(calls, ElementsAre("inserted", "there", "moved", "end"));
}

TEST_F(TweenTest, ASequenceLeavesOutPartsWhoseOwnerIsGone) {
  Object& other = Object::Create("other");
  Sequence(object)
      .Append(Tweens::Count(other, 0, 9, 0.2f, [&](float) { calls.push_back("never"); }).OnEnd(Say("never")))
      .Call(Say("there"));
  other.Destroy();
  Pass(4);
  EXPECT_THAT(calls, ElementsAre("there"));
}

TEST_F(TweenTest, ASequenceRepeatsFromTheStartOrBackAndForth) {
  auto build = [&] {
    return Sequence(object)
        .Append(MoveXTo(object, 10, 0.5f).SetEase(Ease::Linear))
        .Call(Say("turn"))
        .Append(MoveXTo(object, -10, 0.5f).SetEase(Ease::Linear));
  };
  Tween sequence = build().SetLoops(Endless);
  Pass(12);
  EXPECT_NEAR(X(), 4, 0.01f) << "the second round begins where the first one did";
  Pass(10);
  EXPECT_THAT(calls, ElementsAre("turn", "turn"));
  sequence.Kill();

  object.SetLocalPosition({0, 0, 0});
  // After 1.7 seconds the way back has come to 0.3 of the round, where x is 6; after 2.2 the third
  // round is at 0.2 and x is 4. The call is passed backwards at 1.5 without being made, so only
  // one is added to the two from before.
  sequence = build().SetLoops(Endless, Repeat::BackAndForth);
  Pass(17);
  EXPECT_NEAR(X(), 6, 0.01f);
  Pass(5);
  EXPECT_NEAR(X(), 4, 0.01f);
  EXPECT_EQ(calls.size(), 3u) << "calls are made on the way forward";
}

TEST_F(TweenTest, KilledItStopsAndCompletedItArrives) {
  auto build = [&] {
    return Sequence(object).Append(MoveXTo(object, 10, 1)).Call(Say("call")).OnEnd(Say("end"));
  };
  Tween tween = build();
  Pass(1);
  float x = X();
  tween.Kill();
  Pass(20);
  EXPECT_FLOAT_EQ(X(), x);
  EXPECT_THAT(calls, ElementsAre());
  // No frame has run, yet completing it moves x to the end and makes the calls in their order.
  build().Kill(true);
  EXPECT_FLOAT_EQ(X(), 10);
  EXPECT_THAT(calls, ElementsAre("call", "end"));
  build();
  MoveYTo(object, 3, 1);
  KillTweens(object, true);
  EXPECT_FLOAT_EQ(object.LocalPosition().y, 3);
}

TEST_F(TweenTest, CallbacksMayEndAndStartTweens) {
  Tween second;
  // All four are due in the same frame. The first kills the second before its turn, then itself
  // while it is running, and starts another. The lambda refers to both variables and runs only
  // during Pass, when they have been set.
  Tween first =
      CallLater(object, 0.1f, [&] { second.Kill(), first.Kill(), CallLater(object, 0, Say("next")); });
  second = CallLater(object, 0.1f, Say("never"));
  // What one callback throws must not keep the next from being called.
  CallLater(object, 0.1f, [] { throw std::runtime_error("on purpose"); });
  CallLater(object, 0.1f, Say("still"));
  Pass(3);
  EXPECT_THAT(calls, ElementsAre("still", "next"));
}

TEST_F(TweenTest, ShakesAboutItsPlaceAndReturns) {
  object.SetLocalPosition({100, 0, 0});
  Tween shake = Shake(object, 10, 1, {.fades = false}).SetLoops(Endless);
  float farthest = 0;
  for (int i = 0; i < 100; ++i) {
    Loop::RunFrame(1.0 / 30);
    farthest = std::max(farthest, glm::length(object.LocalPosition() - Vec3(100, 0, 0)));
  }
  EXPECT_GT(farthest, 6);
  EXPECT_LE(farthest, 10.01f);
  shake.Kill();
  EXPECT_THAT(object.LocalPosition(), Vec3(100, 0, 0));
  Shake(object, 10, 0.5f);
  Pass(6);
  EXPECT_THAT(object.LocalPosition(), Vec3(100, 0, 0));
}

TEST_F(TweenTest, TextIsTypedWithWholeTags) {
  std::string text = "あ<b>い𠮷</b>";
  std::vector<std::string> parts;
  // Counts in UTF-16 units, of which 𠮷 takes two, so some steps show nothing new and are left out
  // of the list.
  for (std::size_t units = 0; units <= base::Utf16Length(text); ++units) {
    std::string part = TypedPart(text, units);
    if (parts.empty() || parts.back() != part) parts.push_back(part);
  }
  EXPECT_THAT(parts, ElementsAre("", "あ", "あ<b>", "あ<b>い", "あ<b>い𠮷", "あ<b>い𠮷</b>"));

  std::string shown;
  Tween typing = TypeText(object, "abcdefghij", 1, [&](std::string part) { shown = part; });
  Pass(3);
  typing.Pause();
  Pass(3);
  EXPECT_EQ(shown, "abc");
  typing.Kill(true);
  EXPECT_EQ(shown, "abcdefghij");
}

TEST_F(TweenTest, CountsToLargeNumbers) {
  int64_t shown = 0;
  // A float can't hold this number exactly, so the count must not end on one.
  CountTo(object, 0, 123456789012, 0.5f, [&](int64_t number) { shown = number; });
  Pass(6);
  EXPECT_EQ(shown, 123456789012);
}

TEST_F(TweenTest, RealTimeGoesOnWhenTheGameStands) {
  Loop::SetTimeScale(0);
  MoveXTo(object, 10, 0.2f);
  MoveYTo(object, 10, 0.2f).InRealTime();
  Pass(3);
  Loop::SetTimeScale(1);
  EXPECT_THAT(object.LocalPosition(), Vec3(0, 10, 0));
}

// The parameters are taken by value because a coroutine keeps copies of them while it is
// suspended; references could outlive what they refer to.
Routine<> Await(std::shared_ptr<std::string> log, Handle<Object> object) {
  co_await MoveXTo(*object, 10, 0.2f);
  *log = "arrived";
}

TEST_F(TweenTest, RoutinesAwaitIt) {
  auto log = std::make_shared<std::string>();
  StartRoutine(Await(log, object));
  Pass(1);
  EXPECT_EQ(*log, "");
  Pass(3);
  EXPECT_EQ(*log, "arrived");
}

}
