// A story of 10,000 lines, parsed and validated. It should take less than 20 ms.

#include <benchmark/benchmark.h>

#include "core/Script/Rehearsal.h"

namespace {

// The rehearsal also runs every command.
void RehearseLongStory(benchmark::State& state) {
  std::string script;
  for (int i = 0; i < 2500; ++i) {
    script += "AddChara\tren\tcard\tjoy\t1\nSpeaker\tren\n// A comment\n"
              "Message\tレン\t待て！　信号が、ぜんぶ赤のままだ。\\nここから先は、隊の仕事だな。\t0\n";
  }
  for (auto _ : state) {
    if (!Vorn::Adv::Rehearsal::Of(script).errors.empty()) state.SkipWithError("the story is invalid");
  }
}
BENCHMARK(RehearseLongStory)->Unit(benchmark::kMillisecond);

}
