// How many ticks a second the rules take. The game needs fifteen; bots and balancing take all there are.

#include <benchmark/benchmark.h>

#include "tools/battle/FullField.h"
#include "tools/battle/Room.h"
#include "tools/battle/WildWorld.h"

namespace battle {
namespace {

void FullFieldTick(benchmark::State& state) {
  FullField field;
  for (auto _ : state) field.Tick(1);
  state.SetItemsProcessed(state.iterations());
  state.counters["pieces"] = double(field.Pieces());
}
BENCHMARK(FullFieldTick);

// A battle of three clients over bad connections. Its faults would show here too: the count must stay 0.
void WholeRoom(benchmark::State& state) {
  WildWorld::Fill();
  int faults = 0;
  uint32_t seed = 1000;
  for (auto _ : state) {
    faults += !Room(WildWorld::Start(1 + seed % (WildWorld::operations - 1), seed), seed).Play().empty();
    ++seed;
  }
  state.counters["faults"] = faults;
}
BENCHMARK(WholeRoom)->Iterations(10000)->Unit(benchmark::kMillisecond);

}
}
