/*
 * Checks when the steps of a routine run, what ends it, and where its results and exceptions go.
 * The routines write their progress to a shared list, and the tests read it after the start and
 * after each frame, so a step that runs a frame early or late shows up.
 */
#include "engine/Core/Loop.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> steps;

struct Mark {
  std::string name;
  // Written when the routine's locals are destroyed, so it also shows that a stopped routine
  // cleans up.
  ~Mark() { steps.push_back(name + " gone"); }
};

struct Walker : Component {
  Started<int> other;

  // The name is taken by value: the routine runs on after the call that passed it, and a reference
  // could be dead by then.
  Routine<int> Count(int last, std::string name = "count") {
    auto mark = std::make_unique<Mark>(name);
    for (int i = 0; i < last; ++i) {
      steps.push_back(name + std::to_string(i));
      co_await NextFrame();
    }
    co_return last;
  }
  Routine<> CountTwice() {
    int sum = co_await Count(1, "a");
    sum += co_await Count(2, "b");
    steps.push_back("sum" + std::to_string(sum));
  }
  Routine<> AwaitOther() { steps.push_back("got" + std::to_string(co_await other)); }
  Routine<> Fail() {
    co_await NextFrame();
    throw std::runtime_error("no");
  }
  Routine<> Catch() {
    try {
      co_await Fail();
    } catch (std::runtime_error& error) {
      steps.push_back(error.what());
    }
  }
  Routine<> AwaitFault() {
    try {
      // Says no when first asked and throws the second time, so the fault comes up while the
      // routine is already waiting.
      co_await Until([asked = false]() mutable {
        if (std::exchange(asked, true)) throw std::runtime_error("broken");
        return false;
      });
      steps.push_back("fulfilled");
    } catch (std::runtime_error& error) {
      steps.push_back(error.what());
    }
  }
  Routine<> HideMyself() {
    co_await NextFrame();
    Owner().SetActive(false);
    steps.push_back("still here");
    co_await NextFrame();
    steps.push_back("never");
  }
  Routine<> Ends() {
    co_await EndOfFrame();
    steps.push_back("end");
  }
  Routine<> Sleep(double seconds) {
    co_await Seconds(seconds);
    steps.push_back("awake");
  }
  Routine<> AwaitWork(base::Task<int> task) { steps.push_back("task" + std::to_string(co_await task)); }
};

struct LateStarter : Component {
  Handle<Walker> walker;
  // Runs at the end of the frame, when the walker destroyed before it has had its own last
  // callback. Count would write its first step at once if it were allowed to begin.
  void OnDestroyed() override { walker->Start(walker->Count(3)); }
};

struct RoutineTest : testing::Test {
  Walker* walker = nullptr;
  void SetUp() override {
    // Emptied here because the Reset after the test before may have ended routines whose marks
    // still wrote to the list.
    steps.clear();
    walker = &Object::Create("walker").Add<Walker>();
  }
  void TearDown() override { Loop::Reset(); }
  std::vector<std::string> Frame() {
    Loop::RunFrame();
    return std::exchange(steps, {});
  }
  std::vector<std::string> Take() { return std::exchange(steps, {}); }
};

TEST_F(RoutineTest, TheFirstStepRunsInTheStartingCallTheOthersOneAFrame) {
  auto started = walker->Start(walker->CountTwice());
  EXPECT_THAT(Take(), ElementsAre("a0"));
  // When the inner routine ends, the outer goes on in the same frame, so b's first step needs no
  // frame of its own. The sum is 1 + 2 = 3.
  EXPECT_THAT(Frame(), ElementsAre("a gone", "b0"));
  EXPECT_THAT(Frame(), ElementsAre("b1"));
  EXPECT_TRUE(started.IsRunning());
  EXPECT_THAT(Frame(), ElementsAre("b gone", "sum3"));
  EXPECT_FALSE(started.IsRunning());
}

TEST_F(RoutineTest, WhoWaitsGoesOnInTheFrameOfTheEnd) {
  // Created after the walker, whose routine ends first in the frame; the waiting one still gets
  // its result in that frame.
  Walker& early = Object::Create("early").Add<Walker>();
  early.other = walker->Start(walker->Count(1));
  early.Start(early.AwaitOther());
  EXPECT_THAT(Take(), ElementsAre("count0"));
  EXPECT_THAT(Frame(), ElementsAre("count gone", "got1"));
}

TEST_F(RoutineTest, StoppingTheOuterEndsTheInnerAndItsLocals) {
  auto started = walker->Start(walker->CountTwice());
  Take();
  started.Stop();
  EXPECT_THAT(Take(), ElementsAre("a gone"));
  EXPECT_FALSE(started.IsRunning());
  EXPECT_THAT(Frame(), ElementsAre());
}

TEST_F(RoutineTest, AStepIsNeverCutShort) {
  walker->Start(walker->HideMyself());
  // Hiding the owner ends the routine only at its next await, so the rest of the step still runs.
  // Showing the owner again doesn't bring it back.
  EXPECT_THAT(Frame(), ElementsAre("still here"));
  walker->Owner().SetActive(true);
  EXPECT_THAT(Frame(), ElementsAre());
}

TEST_F(RoutineTest, ExceptionsReachWhoAwaits) {
  walker->Start(walker->Catch());
  EXPECT_THAT(Frame(), ElementsAre("no"));
  auto failing = walker->Start(walker->Fail());
  Loop::RunFrame();
  EXPECT_FALSE(failing.IsRunning()) << "logged, and only this routine ends";
  walker->Start(walker->AwaitFault());
  EXPECT_THAT(Frame(), ElementsAre("broken"));
}

TEST_F(RoutineTest, Waits) {
  walker->Start(walker->Ends());
  EXPECT_THAT(Frame(), ElementsAre("end"));
  walker->Start(walker->Sleep(0.1));
  // A frame of the usual length is not enough for 0.1 seconds; the next one is given that length
  // and wakes the sleeper.
  EXPECT_THAT(Frame(), ElementsAre());
  Loop::RunFrame(0.1);
  EXPECT_THAT(Take(), ElementsAre("awake"));
  base::Promise<int> promise;
  walker->Start(walker->AwaitWork(promise.GetTask()));
  EXPECT_THAT(Frame(), ElementsAre());
  promise.Set(4);
  EXPECT_THAT(Frame(), ElementsAre("task4"));
}

TEST_F(RoutineTest, RoutinesEndWithTheirOwner) {
  auto started = walker->Start(walker->Sleep(10));
  Object::Create("late").Add<LateStarter>().walker = walker;
  walker->Owner().Destroy();
  // The routine has ended with Destroy itself, before any frame.
  EXPECT_FALSE(started.IsRunning());
  Loop::Find("late")->Destroy();
  EXPECT_THAT(Frame(), ElementsAre()) << "none begins on a component that has had its last callback";
}

}
