#pragma once

// Scrolls a list of a real screen from top to bottom, drawing left out:
//
//   frame_ms           what the main thread computes in a frame, on average
//   longest_frame_ms   and at most

#include <benchmark/benchmark.h>

#include "bench/client/ThreadTime.h"
#include "engine/Controls/ScrollView.h"
#include "tests/client/Screen.h"

namespace Vorn {

struct ScrollBench : Screen {
  ScrollBench() {
    SetUpTestSuite();
    SetUp();
  }
  ~ScrollBench() override {
    TearDown();
    TearDownTestSuite();
  }
  void TestBody() override {}

  // As fast as a hard flick: 150 units a frame.
  static void Scroll(benchmark::State& state, engine::ScrollView& list) {
    int frames = int(list.content->Size().y / 150);
    double sum = 0, longest = 0;
    for (auto _ : state) {
      for (int frame = 1; frame <= frames; ++frame) {
        double before = ThreadMilliseconds();
        list.SetHeight(1 - float(frame) / float(frames));
        engine::Loop::RunFrame();
        double spent = ThreadMilliseconds() - before;
        sum += spent, longest = std::max(longest, spent);
      }
    }
    state.counters["frames"] = frames;
    state.counters["frame_ms"] = sum / frames;
    state.counters["longest_frame_ms"] = longest;
  }
};

}
