// A list of 5,000 entries, drawing left out: building it with its first frame, and a frame while it scrolls.

#include <benchmark/benchmark.h>

#include "bench/client/ThreadTime.h"
#include "tests/client/Common/Lists/LongList.h"

namespace Vorn {

namespace {

void LongListOf5000(benchmark::State& state) {
  constexpr int Frames = 50;
  BenchSession<Screen> session;
  auto& list = LongList::Create();
  double opening = 0, scrolling = 0;
  for (auto _ : state) {
    list.Controller().ClearChild();
    engine::Loop::RunFrame();
    opening += MillisecondsOf([&] { list.Controller().Setup(5000, list), engine::Loop::RunFrame(); });
    for (int i = 0; i < Frames; ++i) {
      scrolling += MillisecondsOf([&] {
        list.Controller().Owner().SetOffset({0, float(i) * 120});
        engine::Loop::RunFrame();
      });
    }
  }
  state.counters["open_ms"] = opening / double(state.iterations());
  state.counters["scroll_frame_ms"] = scrolling / double(state.iterations() * Frames);
}
BENCHMARK(LongListOf5000)->Iterations(10);

}

}
