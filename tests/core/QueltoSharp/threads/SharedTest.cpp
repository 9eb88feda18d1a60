// What the wrappers share although each belongs to one thread: the slots of stubs, the tokens, the log.

#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/QueltoSharp/Log.h"

#include <atomic>
#include <latch>
#include <thread>

#include <gtest/gtest.h>

using namespace QueltoSharp;

namespace {

constexpr int Threads = 4, Rounds = 100;

// Returns after all threads are done: the jthreads join when the vector goes, which is before
// `start` does. So `work` may capture the caller's locals by reference.
void Together(auto&& work) {
  std::latch start(Threads);
  std::vector<std::jthread> threads;
  for (int i = 0; i < Threads; ++i) {
    threads.emplace_back([&] {
      // Holds the threads back until the last has arrived, so that their rounds overlap.
      start.arrive_and_wait();
      for (int round = 0; round < Rounds; ++round) work();
    });
  }
}

TEST(Threads, BindTheSameEntriesAndCallBackAtOnce) {
  const base::List<uint8_t> bytes = {1, 2, 3};
  Together([&] {
    QueltoHash direct(0), streamed(0);
    base::MemoryStream stream(bytes);
    direct.Update(bytes);
    streamed.Update(stream);
    EXPECT_EQ(direct.Digest(), streamed.Digest());
  });
}

TEST(Threads, ListenersComeAndGoWhileOthersLog) {
  std::atomic<int> heard = 0;
  Together([&] {
    // Called again in each round of each thread, so repeated calls must do no harm.
    Log::Initialize();
    auto token = Log::Instance()->AddLogEvent([&](auto, auto&, auto&) { ++heard; });
    Log::Put(LogLevel::INFO, "tag", "line");
    Log::Instance()->RemoveLogEvent(token);
  });
  Log::Terminate();
  // 4 times 100 lines; a listener may also hear those of other threads, hence no exact count.
  EXPECT_GE(heard, Threads * Rounds) << "each hears at least its own line";
}

}
