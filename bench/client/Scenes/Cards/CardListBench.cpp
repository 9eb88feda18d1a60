// The card list with 300 cards, drawing left out:
//
//   longest_frame_ms   the most that the main thread computes in one frame
//   stands_ms          the real time from the tap until the detail's figure stands, its files being cached
//   stands_cpu_ms      what all threads compute for that, which a busy machine changes less

#include <benchmark/benchmark.h>

#include "base/Heap.h"
#include "bench/client/ThreadTime.h"
#include "client/Common/CardViews/SortButton.h"
#include "tests/client/Scenes/Cards/CardListScreen.h"

namespace Vorn {

namespace {

constexpr int CardCount = 300;

// As the game does.
const bool usesOneHeap = (base::UseOneHeap(), true);

struct Session : CardListScreen {
  Session() {
    SetUpTestSuite();
    SetUp();
    OwnMany(CardCount);
    Load("CardList");
    RunUntil([] { return Cells().size() == CardCount; });
  }
  ~Session() override {
    TearDown();
    TearDownTestSuite();
  }
  void TestBody() override {}

  // `action` counts into the first frame.
  void Measure(benchmark::State& state, const std::function<void()>& action,
               const std::function<bool()>& isOver) {
    for (bool isFirst = true;; isFirst = false) {
      auto due = std::chrono::steady_clock::now() + std::chrono::duration<double>(engine::Loop::FrameSeconds);
      double before = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
      if (isFirst) action();
      engine::Loop::RunFrame();
      auto& longest = state.counters["longest_frame_ms"].value;
      longest = std::max(longest, Milliseconds(CLOCK_THREAD_CPUTIME_ID) - before);
      if (isOver()) break;
      std::this_thread::sleep_until(due);
    }
  }
};

void OpenList(benchmark::State& state) {
  Session session;
  for (auto _ : state) {
    // The list of the last round is not to be taken down in a measured frame.
    Session::Scene().Owner().Destroy();
    Session::Run(0.1);
    std::shared_ptr<engine::SceneLoad> load;
    session.Measure(
        state, [&] { load = engine::Scenes::Load("CardList"); },
        [&] { return load->IsDone() && Session::Cells().size() == CardCount; });
  }
}
BENCHMARK(OpenList)->Iterations(3)->Unit(benchmark::kMillisecond);

void ChangeSort(benchmark::State& state) {
  Session session;
  int key = 0, frames = 0;
  for (auto _ : state) {
    SaveDataUtility::GameSaveDatum.cardListSort = GameSaveDatum::ECardListSort(++key);
    session.Measure(state, [] { Session::Scene().sortButton->Sort(); }, [&] { return ++frames % 5 == 0; });
  }
}
BENCHMARK(ChangeSort)->Iterations(8)->Unit(benchmark::kMillisecond);

void OpenDetail(benchmark::State& state) {
  Session session;
  auto stands = [] { return Session::Detail().CurrentModel() != nullptr; };
  auto tap = [cell = Session::Cells().front()] { cell->OnClickCard(); };
  tap();
  Session::RunUntil(stands);
  for (auto _ : state) {
    Session::Run(0.5);
    Session::Scene().OnClickBack();
    Session::Run(0.1);
    double tapped = Milliseconds(CLOCK_MONOTONIC), computed = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    session.Measure(state, tap, stands);
    auto& slowest = state.counters["stands_ms"].value;
    slowest = std::max(slowest, Milliseconds(CLOCK_MONOTONIC) - tapped);
    state.counters["stands_cpu_ms"] = Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - computed;
  }
}
BENCHMARK(OpenDetail)->Iterations(5)->Unit(benchmark::kMillisecond);

}

}
