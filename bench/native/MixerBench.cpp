// How many times faster than it is heard a busy moment is mixed: 32 voices, read ahead, turned down and added
// up. Beside it the bare sums.

#include <benchmark/benchmark.h>

#include <cmath>

#include "native/audio/Mixer.h"
#include "tests/native/Sounds.h"

using namespace native;

namespace {

constexpr int32_t Turn = 441;

void Mix32Voices(benchmark::State& state) {
  MemoryStream file(Wav(44'100, [](int32_t i) { return std::sin(float(i) * 0.05f) * 0.1f; }));
  auto media = OpenMedia(OpenAny, &file, AudioStreamSourceType::Bufferd, AudioFormat::FLOAT);
  auto mixer = std::make_unique<Mixer>();
  std::vector<std::unique_ptr<Playback>> voices;
  for (int i = 0; i < 32; ++i) {
    auto& voice = voices.emplace_back(std::make_unique<Playback>(media));
    mixer->Add(*voice);
    voice->LoopCount = -1;
    voice->Play();
  }
  float stereo[Turn * 2];
  for (auto _ : state) {
    mixer->Feed();
    mixer->Mix(stereo, Turn);
    benchmark::DoNotOptimize(stereo);
  }
  state.counters["times real time"] =
      benchmark::Counter(double(state.iterations()) * Turn / Mixer::Rate, benchmark::Counter::kIsRate);
  for (auto& voice : voices) mixer->Remove(*voice);
}
BENCHMARK(Mix32Voices);

// The same sums without playbacks: as fast as it could ever be.
void AddUp32Voices(benchmark::State& state) {
  std::vector<float> sound(44'100 * 2, 0.1f);
  float stereo[Turn * 2];
  size_t at = 0;
  for (auto _ : state) {
    std::fill(std::begin(stereo), std::end(stereo), 0.0f);
    for (int voice = 0; voice < 32; ++voice) {
      for (size_t i = 0; i < Turn * 2; ++i) stereo[i] += sound[at + i] * 0.9f;
      benchmark::DoNotOptimize(stereo);
    }
    at = (at + Turn * 2) % (sound.size() - Turn * 2);
  }
  state.counters["times real time"] =
      benchmark::Counter(double(state.iterations()) * Turn / Mixer::Rate, benchmark::Counter::kIsRate);
}
BENCHMARK(AddUp32Voices);

}
