// What the main thread computes while an overlay screen opens, drawing left out:
//
//   stands_ms          all frames from the request until the screen is complete
//   longest_frame_ms   the most in one of them

#include <benchmark/benchmark.h>

#include "bench/client/ThreadTime.h"
#include "client/Common/Members/CircleMemberItem.h"
#include "tests/client/Scenes/Circles/CircleScreen.h"

namespace Vorn {

namespace {

using Session = BenchSession<CircleScreen>;

// With `members`, that many are listed.
void OpenScreen(benchmark::State& state, const char* name, int members) {
  Session session;
  auto crew = Session::Crew(members);
  auto isComplete = [&] {
    if (CirclePrefabManager::IsPlayLoad()) return false;
    return engine::Loop::FindAll<CircleMemberItem>().size() >= std::size_t(members);
  };
  double total = 0, longest = 0;
  for (auto _ : state) {
    Session::Overlay().ChangePrefab(
        {name, 4, OverlayTransition::None, members ? base::Any(crew) : crew.second});
    // One frame more, in which the screen starts and is laid out.
    for (bool isLast = false, isOver = false; !isOver;) {
      double before = ThreadMilliseconds();
      engine::Loop::RunFrame();
      double spent = ThreadMilliseconds() - before;
      total += spent;
      longest = std::max(longest, spent);
      isOver = std::exchange(isLast, isLast || isComplete());
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    Session::Open({"CircleSetting", 1});
  }
  state.counters["stands_ms"] = total / double(state.iterations());
  state.counters["longest_frame_ms"] = longest;
}

BENCHMARK_CAPTURE(OpenScreen, profile, "CircleProfile", 0)->Iterations(5);
BENCHMARK_CAPTURE(OpenScreen, edit, "CircleProfileEdit", 0)->Iterations(5);
BENCHMARK_CAPTURE(OpenScreen, members_30, "CircleMemberList", 30)->Iterations(5);
BENCHMARK_CAPTURE(OpenScreen, members_200, "CircleMemberList", 200)->Iterations(5);

}

}
