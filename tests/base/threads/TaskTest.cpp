/*
 * These tests drive tasks, the thread pool, timers and cancellation from several threads at once.
 * Events hold jobs at chosen points, so most orders are forced and not left to chance. Jobs
 * capture locals by reference, so a test has to see them finished before it returns. Clock speed
 * is shared by the process and is put back to 1 where a test changes it.
 */
#include "base/Task.h"
#include "base/Clock.h"
#include "base/Log.h"

#include <chrono>
#include <memory>
#include <stdexcept>
#include <thread>

#include <gmock/gmock.h>

using namespace base;

namespace {

TEST(Task, HandsOverWhatTheWorkReturnedOrThrew) {
  auto number = std::make_unique<int>(41);
  // The captured unique_ptr makes this work movable but not copyable, and Run has to accept it.
  auto task = base::Run([number = std::move(number)] { return *number + 1; });
  EXPECT_EQ(task.Result(), 42);
  EXPECT_TRUE(task.IsDone() && !task.IsFaulted());

  auto failed = base::Run([]() -> int { throw std::runtime_error("lost"); });
  EXPECT_THROW(failed.Result(), std::runtime_error);
  EXPECT_TRUE(failed.IsFaulted());
  EXPECT_FALSE(Task<int>().IsDone());
}

TEST(Task, CallbacksRunOnceWhateverOthersDo) {
  Log::SetLevel(LogLevel::Error);
  // Both callbacks are added while the task is held at go. The first one throws, and the second
  // must run all the same.
  ManualResetEvent go, called;
  auto task = base::Run([&] { go.Wait(); });
  task.Then([] { throw std::runtime_error("expected in this test"); });
  task.Then([&] { called.Set(); });
  go.Set();
  called.Wait();
  std::atomic<bool> late = false;
  // The task is done by now, so Then runs the callback before it returns. That is why the next
  // line checks without waiting.
  task.Then([&] { late = true; });
  EXPECT_TRUE(late);

  Promise<int> promise;
  promise.Set(1);
  promise.Fail(std::make_exception_ptr(Cancelled()));
  EXPECT_EQ(promise.GetTask().Result(), 1) << "the first outcome counts";
}

// Each job waits for the one that was posted after it.
TEST(Pool, GrowsWhileItsThreadsBlock) {
  // Job 0 waits for event 1, job 1 for event 2, and so on to job 39, which waits for event 40.
  // Only the job posted last sets that one, so a pool that stopped growing at 40 threads would
  // hang here.
  constexpr int count = 40;
  std::vector<std::unique_ptr<ManualResetEvent>> events;
  for (int i = 0; i <= count; ++i) events.push_back(std::make_unique<ManualResetEvent>());
  std::vector<Task<>> tasks;
  for (int i = 0; i < count; ++i) {
    tasks.push_back(base::Run([&events, i] {
      events[size_t(i) + 1]->Wait();
      events[size_t(i)]->Set();
    }));
  }
  Pool::Post([&] { events[count]->Set(); });
  EXPECT_TRUE(events[0]->WaitFor(TimeSpan::FromSeconds(30)));
  // Event 0 can be set while other jobs are still returning from Set, and the events must outlive
  // them.
  for (auto& task : tasks) task.Wait();
}

TEST(Pool, WaitsByTheClock) {
  ManualResetEvent done;
  std::atomic<int> order = 0;
  // PostAfter counts in the clock's time, so with the clock stopped neither job falls due. WaitFor
  // still ends after its 30 milliseconds, as it goes by real time.
  Clock::SetSpeed(0);
  Pool::PostAfter(TimeSpan::FromMinutes(2), [&] {
    EXPECT_EQ(order++, 1);
    done.Set();
  });
  Pool::PostAfter(TimeSpan::FromMinutes(1), [&] { EXPECT_EQ(order++, 0); });
  EXPECT_FALSE(done.WaitFor(TimeSpan::FromMilliseconds(30)));
  // 61 seconds are past the first delay but not the second. The job posted second therefore runs
  // first and takes number 0.
  Clock::Advance(TimeSpan::FromSeconds(61));
  while (order < 1) std::this_thread::yield();
  EXPECT_FALSE(done.WaitFor(TimeSpan::FromMilliseconds(30)));
  // The 59 seconds that remain pass in about 6 milliseconds at this speed.
  Clock::SetSpeed(10'000);
  EXPECT_TRUE(done.WaitFor(TimeSpan::FromSeconds(10)));
  Clock::SetSpeed(1);
}

TEST(Cancellation, WakesSleepersAndCallsBackOnce) {
  Cancellation cancellation;
  // The copy in the job shares its state with the original, so Cancel below reaches it. Sleep
  // returns false when it was cut short and true when the time ran out.
  auto sleeper = base::Run([cancellation] { return cancellation.Sleep(TimeSpan::FromHours(1)); });
  std::atomic<int> calls = 0;
  cancellation.OnCancel([&] { ++calls; });
  // Had this forgotten callback run, calls would be 101 and not 1.
  cancellation.Forget(cancellation.OnCancel([&] { calls += 100; }));
  EXPECT_TRUE(cancellation.Sleep(TimeSpan::FromMilliseconds(1)));
  cancellation.Cancel();
  cancellation.Cancel();
  EXPECT_FALSE(sleeper.Result());
  EXPECT_EQ(calls, 1);
  // After the cancellation a new callback runs within OnCancel itself.
  cancellation.OnCancel([&] { ++calls; });
  EXPECT_EQ(calls, 2) << "too late to wait";
  EXPECT_THROW(cancellation.ThrowIfCancelled(), Cancelled);
}

TEST(Cancellation, ForgettingWaitsForACallbackThatRuns) {
  // Whether Cancel or Forget comes first is left to the threads, so many rounds are made to meet
  // both orders.
  for (int i = 0; i < 200; ++i) {
    Cancellation cancellation;
    auto value = std::make_unique<int>(1);
    auto callback = cancellation.OnCancel([&value] { ++*value; });
    auto canceller = base::Run([cancellation] { cancellation.Cancel(); });
    // On return the callback has either finished or will not run. Otherwise the reset below would
    // free the number while the callback increments it.
    cancellation.Forget(callback);
    value.reset();
    canceller.Wait();
  }
}

TEST(Process, EndsWhileJobsAreBlocked) {
  // This style starts the test program afresh for the child instead of going on in a bare fork,
  // which would lack the pool's threads.
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  // Nobody sets the events these jobs wait for, so an exit that joined the pool's threads would
  // hang.
  EXPECT_EXIT(
      {
        for (int i = 0; i < 20; ++i) Pool::Post([] { ManualResetEvent().Wait(); });
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        std::exit(0);
      },
      testing::ExitedWithCode(0), "");
}

}
