// Ten thousand routines that wait, and what it takes to start and end one. The plain coroutine call is the
// measure.

#include <benchmark/benchmark.h>

#include "engine/Core/Loop.h"

namespace {

using namespace engine;

struct Waiter : Component {
  Routine<> Sleep(double seconds) { co_await Seconds(seconds); }
  Routine<> Once() { co_return; }
};

void WaitingRoutines(benchmark::State& state) {
  auto& waiter = Object::Create("waiter").Add<Waiter>();
  for (int i = 0; i < 10'000; ++i) waiter.Start(waiter.Sleep(1e9));
  for (auto _ : state) Loop::RunFrame();
  state.counters["routines"] = 10'000;
  Loop::Reset();
}
BENCHMARK(WaitingRoutines)->Unit(benchmark::kMicrosecond);

void StartAndEnd(benchmark::State& state) {
  auto& waiter = Object::Create("waiter").Add<Waiter>();
  for (auto _ : state) waiter.Start(waiter.Once());
  Loop::Reset();
}
BENCHMARK(StartAndEnd);

}
