// The story with the most happening, tapped through as fast as it goes, drawing left out. No frame may take
// more than 33 ms.

#include <benchmark/benchmark.h>

#include "bench/client/ThreadTime.h"
#include "client/Scenes/Story/Player/AdvSceneController.h"
#include "tests/client/Screen.h"

namespace Vorn {

static void TapThroughStory(benchmark::State& state) {
  constexpr std::size_t Messages = 40;
  BenchSession<Screen> screen;
  Adv::AdvSceneController::TargetAdvName = "main-02-02";
  screen.Load("Adv");
  auto& scene = *engine::Loop::FindFirst<Adv::AdvSceneController>();
  double sum = 0, longest = 0, frames = 0;
  for (auto _ : state) {
    for (; scene.textBoxParent->Children().size() < Messages; ++frames) {
      double spent = MillisecondsOf([&] {
        scene.OnClick();
        engine::Loop::RunFrame();
      });
      sum += spent, longest = std::max(longest, spent);
    }
  }
  state.counters["frame_ms"] = sum / frames;
  state.counters["longest_frame_ms"] = longest;
}
BENCHMARK(TapThroughStory)->Iterations(1)->Unit(benchmark::kMillisecond);

}
