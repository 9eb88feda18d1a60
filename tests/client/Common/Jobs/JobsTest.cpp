/*
 * Checks how queued jobs are tied to the frame loop and to the object that runs them, and how
 * another thread ends the program. Jobs go into a shared dispatcher, and a DispatcherObject in the
 * tree runs them, so the end of either must be the end of both.
 */
#include <thread>

#include "client/Common/Jobs/DispatcherObject.h"
#include "client/Common/Jobs/ProgramEnd.h"
#include "core/Tools/System/Platform.h"
#include "engine/Core/Scenes.h"
#include "tests/client/Ui/UiScreen.h"

namespace Vorn {
namespace {

using engine::Loop;
using ツール::InchikiDispatcher;

struct Jobs : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    // The dispatcher is shared, so each test starts without one.
    InchikiDispatcher::Destroy();
  }
  void Queue() {
    InchikiDispatcher::Invoke([this] { ++runs; });
  }
  int runs = 0;
};

TEST_F(Jobs, RunOnceAFrameInEveryScene) {
  DispatcherObject::CreateInstance();
  DispatcherObject::CreateInstance();
  auto& host = engine::Object::Create("Host");
  EXPECT_TRUE(host.Add<DispatcherObject>().IsDestroyed()) << "a second one";
  EXPECT_FALSE(host.IsDestroyed());
  auto load = engine::Scenes::Load("Next");
  while (!load->IsDone()) Loop::RunFrame();
  EXPECT_EQ(Loop::FindAll<DispatcherObject>().size(), 1u);

  // A job queued by a job waits for the next frame: the first frame only queues, the second
  // counts.
  InchikiDispatcher::Invoke([this] { Queue(); });
  Loop::RunFrame();
  EXPECT_EQ(runs, 0);
  Loop::RunFrame();
  EXPECT_EQ(runs, 1);
}

TEST_F(Jobs, DispatcherAndObjectEndTogether) {
  DispatcherObject::CreateInstance();
  Queue();
  Loop::Find("Dispatcher")->Destroy();
  Loop::RunFrame();
  EXPECT_EQ(runs, 0);
  EXPECT_THROW(Queue(), std::logic_error);

  DispatcherObject::CreateInstance();
  InchikiDispatcher::終了();
  Loop::RunFrame();
  EXPECT_EQ(Loop::Find("Dispatcher"), nullptr);

  // A new one in the very frame in which the old one ends.
  DispatcherObject::CreateInstance();
  Queue();
  // The old dispatcher is stopped with a job waiting. Its successor must not inherit the stop, so
  // of the two jobs queued one runs.
  InchikiDispatcher::StopDispatch(true);
  Loop::Find("Dispatcher")->Destroy();
  DispatcherObject::CreateInstance();
  Loop::RunFrame();
  Queue();
  Loop::RunFrame();
  EXPECT_EQ(runs, 1);
}

TEST_F(Jobs, AnyThreadMayEndTheProgram) {
  ProgramEnd::Open(Window());
  auto listener = std::make_shared<int>();
  int quits = 0;
  engine::Input::Happened().Add(listener, [&](auto& event) { quits += event.kind == Kind::Quit; });
  Run(0.2);
  EXPECT_EQ(quits, 0);
  // The call has returned before the next frame runs, so the quit must be kept for the loop, and
  // arrive once.
  std::thread(ツール::ポリポリ::CTD).join();
  Run(0.2);
  EXPECT_EQ(quits, 1);
}

}
}
