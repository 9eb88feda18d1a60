// Requests, the dispatcher, languages and the small tools while several threads pull at them.

#include <thread>

#include <gtest/gtest.h>

#include "base/Home.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Debug/SystemParameters.h"
#include "core/Tools/Http/QueltoHttp.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "core/Tools/InchikiDispatcher.h"
#include "core/Tools/Localisation/LocaleManager.h"
#include "core/Tools/Util.h"
#include "tests/base/TestFolder.h"
#include "tests/core/Tools/TestServer.h"

using namespace ツール;

namespace {

// Each round lets two threads start the same request while it may be aborted, cleaned up or swept
// away by another thread's AbortAll. The moduli mix these differently from round to round.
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
        // The pool is shared, so this also hits the requests of the other three threads.
        if (k % 5 == 0) QueltoHttpRequestPool::ﾃﾞｽ蔵().AbortAll();
        if (k % 2 == 0) http->Cleanup();
        http->Wait();
        // The rival holds http and start by reference, so it must be finished before the request
        // is disposed and the round's locals end.
        rival.join();
        http->Dispose();
      }
    });
  }
  // Some handlers may still be on their way after the joins, so the loop below waits until every
  // successful start has its end.
  for (auto& thread : threads) thread.join();
  while (ended < started) std::this_thread::yield();
  // 4 threads × 25 rounds make 100 requests, each started by at least one of its two callers.
  // There are more when one ends before the rival's turn.
  EXPECT_GE(started, 100);
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0);
}

TEST(QueltoHttp, MayBeStartedAgainAsSoonAsWaitReturns) {
  TestServer server([](int socket, auto&) { return TestServer::Send(socket, TestServer::Ok("hello")); });
  // Its body holds the clean-up while this thread begins to wait.
  struct Body : QueloContent {
    using QueloContent::QueloContent;
    // Tells the test that the clean-up has begun, then holds it up. As hasWaited is set only after
    // the second Get, the 100 ms normally run out, and a Wait that returned too early would let
    // Get meet a clean-up still going on.
    void Dispose() override {
      isClosing.Set();
      hasWaited.WaitFor(base::TimeSpan::FromMilliseconds(100));
    }
    base::ManualResetEvent isClosing, hasWaited;
  };
  auto body = std::make_shared<Body>(base::List<uint8_t>{1});
  auto http = std::make_shared<QueltoHttp>(server.Url());
  http->RequestBody = body;
  // With this the clean-up starts by itself, without a call from this thread.
  http->AutoCleanup = true;
  http->Post();
  body->isClosing.Wait();
  http->Wait();
  EXPECT_NO_THROW(http->Get());
  body->hasWaited.Set();
  http->Wait();
}

TEST(Tools, AreUsedWhileTheLanguageChanges) {
  using ﾛｹﾞーﾙ::L;
  TestFolder folder;
  Vorn::DataFolder::Set(folder / "data");
  // Both languages define the same key with different texts, so a lookup that gives back "k"
  // itself can only have met a table without its entry.
  for (std::string lang : {"trans", "en"}) {
    base::ReplaceFile(
        L::LocaleFolder() / (lang + ".localized") / "a.xml",
        "<Locale><Group Name='System.DEFAULT'><ThirdEnergy><Initializer>k</Initializer><Stabilizer>" + lang +
            "</Stabilizer></ThirdEnergy></Group></Locale>");
  }
  L::Initialize(false);
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([] {
      for (int k = 0; k < 200; ++k) {
        EXPECT_NE(L::_("k"), "k") << "never a language half read";
        // Handlers come and go on four threads while the main thread changes the language.
        L::LanguageChanged.Remove(L::LanguageChanged.Add([](auto&, auto&) {}));
        EXPECT_TRUE(ｽｽﾃﾑﾊﾟﾗﾐーﾀー::ぷ().SaveDatum.IsNull());
        Vorn::Util::Rand(1, 6);
        ポリポリ::初期化();
        ポリポリ::CTD();
      }
    });
  }
  for (int i = 0; i < 50; ++i) {
    L::Load(i % 2 ? "en" : "trans");
    // The handler does nothing, so CTD can be called freely; it is replaced and torn down while
    // the other threads use it.
    ポリポリ::SetQuit([] {});
    ポリポリ::後始末();
  }
  for (auto& thread : threads) thread.join();
  L::Terminate();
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
    // Only this thread creates and ends the dispatcher, so the instance is certain to be there
    // between the two calls.
    InchikiDispatcher::Instance()->Update();
    // Odd rounds end it with Destroy and even ones with 終了, so both ways meet the queueing
    // threads.
    i % 2 ? InchikiDispatcher::Destroy() : InchikiDispatcher::終了();
  }
  // The threads loop until they see this, so the joins would never return without it.
  isOver = true;
  for (auto& thread : threads) thread.join();
}

}
