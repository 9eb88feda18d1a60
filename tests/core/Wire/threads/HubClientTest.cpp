/*
 * Lets four threads call over one hub while the test disposes it, and checks that each call ends,
 * with an answer or a failure. AnsweringCall queues the written frames, and a thread of its own
 * sends them back until Close is seen.
 */
#include "core/Wire/HubClient.h"

#include <atomic>
#include <thread>

#include <gtest/gtest.h>

#include "core/Shared/Hubs/ChatHub.h"
#include "tests/core/Wire/FakeCall.h"

using namespace Vorn;
using namespace VORN;

namespace {

// Answers every call from a thread of its own, until it is closed.
struct AnsweringCall : FakeCall {
  // Guards isClosed and waiting, which callers, Close and the answering thread share.
  std::mutex mutex;
  bool isClosed = false;
  std::vector<std::string> waiting;
  std::thread answering;

  void Start(Events started) override {
    FakeCall::Start(std::move(started));
    answering = std::thread([this] {
      for (bool isLast = false; !isLast;) {
        std::vector<std::string> frames;
        {
          std::lock_guard lock(mutex);
          // Read under the same lock as the swap: Write takes no frame after Close, so none can be
          // queued behind the last round. Frames taken in that round go unanswered, and the client
          // has to end their calls.
          isLast = isClosed;
          frames.swap(waiting);
        }
        if (!isLast) {
          for (auto& frame : frames) events.message(frame);
        }
      }
      End({1, "closed"});
    });
  }
  void Write(std::string message, std::function<void(bool)> written) override {
    bool isWritten;
    {
      std::lock_guard lock(mutex);
      isWritten = !isClosed;
      // The call's own frame has the form of its answer.
      if (isWritten) waiting.push_back(std::move(message));
    }
    // Called without the lock, so that the callback may write or close again.
    written(isWritten);
  }
  void Close() override {
    std::lock_guard lock(mutex);
    isClosed = true;
  }
};

TEST(HubClientThreads, EveryCallEndsThoughTheConnectionIsDisposedMeanwhile) {
  for (int round = 0; round < 50; ++round) {
    auto server = std::make_shared<AnsweringCall>();
    auto hub = HubClient<IChatHub>::ConnectOver(server, server->keys, {}, nullptr).Result();
    std::atomic<int> answered = 0, failed = 0;
    std::vector<std::thread> callers;
    for (int i = 0; i < 4; ++i) {
      callers.emplace_back([&] {
        for (int call = 0; call < 50; ++call) {
          try {
            hub->Call(IChatHub::JoinChatAsync).Result();
            ++answered;
          } catch (const std::exception&) {
            ++failed;
          }
        }
      });
    }
    if (round % 2) std::this_thread::yield();
    hub->DisposeAsync().Wait();
    for (auto& caller : callers) caller.join();
    // Four callers with 50 calls each.
    EXPECT_EQ(answered + failed, 200);
    // A thread that is still joinable when destroyed would end the program.
    server->answering.join();
  }
}

}
