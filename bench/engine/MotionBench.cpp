// What a frame of movement costs: CPU time of the tween phase, without drawing.

#include <benchmark/benchmark.h>

#include "engine/Core/Loop.h"
#include "engine/Motion/Tweens.h"

using namespace engine;

namespace {

void ManyTweens(benchmark::State& state) {
  std::vector<Object*> objects;
  for (int i = 0; i < state.range(0); ++i) {
    objects.push_back(&Object::Create("moved"));
    // Endless, since a one-second tween that ended during the run would leave the later frames
    // with less to do.
    MoveTo(*objects.back(), {100, 50, 0}, 1).SetLoops(Endless, Repeat::BackAndForth);
  }
  for (auto _ : state) Loop::RunFrame();
  Loop::Reset();
}
// With 0 objects the bare frame is timed. The difference from the other run, divided by 5000, is
// the cost of one tween.
BENCHMARK(ManyTweens)->Arg(0)->Arg(5000)->Unit(benchmark::kMicrosecond);

void StartAndEnd(benchmark::State& state) {
  Object& object = Object::Create("moved");
  for (auto _ : state) MoveTo(object, {1, 2, 3}, 1).Kill();
  Loop::Reset();
}
BENCHMARK(StartAndEnd);

}
