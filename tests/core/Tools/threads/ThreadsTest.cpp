// Requests and the dispatcher while several threads pull at them.

#include <thread>

#include <gtest/gtest.h>

#include "core/Tools/Http/QueltoHttp.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "core/Tools/InchikiDispatcher.h"
#include "tests/core/Tools/TestServer.h"

using namespace ツール;

namespace {

TEST(QueltoHttp, IsStartedAbortedAndDisposedFromAnywhere) {
  TestServer server([](int socket, auto&) { return TestServer::Send(socket, TestServer::Ok("hello")); });
  std::atomic<int> ended = 0, started = 0;
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([&] {
      for (int k = 0; k < 25; ++k) {
        auto http = std::make_shared<QueltoHttp>(server.Url());
        http->RetryInterval = 1;
        http->Onﾃﾞｽ蔵([&](auto&) { ++ended; });
        auto start = [&] {
          try {
            http->Get();
            ++started;
          } catch (const std::runtime_error&) {
            // The other one was quicker.
          }
        };
        std::thread rival(start);
        start();
        if (k % 3 == 0) http->Abort();
        if (k % 5 == 0) QueltoHttpRequestPool::ﾃﾞｽ蔵().AbortAll();
        if (k % 2 == 0) http->Cleanup();
        http->Wait();
        rival.join();
        http->Dispose();
      }
    });
  }
  for (auto& thread : threads) thread.join();
  while (ended < started) std::this_thread::yield();
  EXPECT_GE(started, 100);
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0);
}

TEST(InchikiDispatcher, IsDestroyedWhileOthersQueue) {
  std::atomic<bool> isOver = false;
  auto identifier = std::make_shared<int>();
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([&] {
      while (!isOver) {
        try {
          InchikiDispatcher::Invoke([] {});
          InchikiDispatcher::Invoke([] {}, {}, identifier);
        } catch (const std::logic_error&) {
          // There is none just now.
        }
      }
    });
  }
  for (int i = 0; i < 200; ++i) {
    InchikiDispatcher::CreateInstance();
    InchikiDispatcher::Instance()->Update();
    i % 2 ? InchikiDispatcher::Destroy() : InchikiDispatcher::終了();
  }
  isOver = true;
  for (auto& thread : threads) thread.join();
}

}
