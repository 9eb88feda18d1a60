#pragma once

// Adds all playbacks up. The output calls Mix on its own thread, which neither allocates nor waits: the
// playbacks stand in fixed places, and whoever takes one away waits until the running turn is over.

#include <array>
#include <atomic>
#include <mutex>

#include "native/audio/Playback.h"

namespace native {

class Mixer {
public:
  static constexpr int32_t Rate = 44'100;

  // False when all places are taken.
  bool Add(Playback& playback);
  void Remove(Playback& playback);

  // Reads all media ahead.
  void Feed();
  // Interleaved stereo from −1 to 1.
  void Mix(float* stereo, int64_t count);

private:
  // Ten times what a busy battle sounds at once; idle ones stand here too.
  static constexpr std::size_t Places = 512;

  std::mutex lock_;
  std::array<std::atomic<Playback*>, Places> playbacks_{};
  // Odd while a turn runs.
  std::atomic<uint64_t> turn_ = 0;
  float fading_[2] = {0, 0};
};

}
