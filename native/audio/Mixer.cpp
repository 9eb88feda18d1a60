#include "native/audio/Mixer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>

namespace native {

// Where many sounds meet, their peaks are rounded off and stay more than a decibel under full scale.
static float Rounded(float sample) {
  constexpr float Knee = 0.75f, Room = 0.1f;
  float over = std::abs(sample) - Knee;
  return over > 0 ? std::copysign(Knee + Room * std::tanh(over / Room), sample) : sample;
}

bool Mixer::Add(Playback& playback) {
  std::lock_guard hold(lock_);
  for (auto& place : playbacks_) {
    if (place) continue;
    place = &playback;
    return true;
  }
  return false;
}
void Mixer::Remove(Playback& playback) {
  std::lock_guard hold(lock_);
  for (auto& place : playbacks_) {
    if (place == &playback) place = nullptr;
  }
  auto turn = turn_.load();
  while (turn % 2 && turn_ == turn) std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Mixer::Feed() {
  std::lock_guard hold(lock_);
  for (auto& place : playbacks_) {
    if (auto* playback = place.load()) playback->Feed();
  }
}

void Mixer::Mix(float* stereo, int64_t count) {
  ++turn_;
  std::fill_n(stereo, count * 2, 0.0f);
  float step[2] = {0, 0};
  for (auto& place : playbacks_) {
    if (auto* playback = place.load()) playback->Mix(stereo, count, step);
  }
  ++turn_;
  // What broke off sinks to silence within some 5 ms.
  constexpr float Sinks = 0.98f, Silence = 1e-5f;
  for (int side = 0; side < 2; ++side) {
    float& fading = fading_[side];
    fading += step[side];
    for (int64_t i = 0; i < count && (fading > Silence || fading < -Silence); ++i) {
      stereo[i * 2 + side] += fading;
      fading *= Sinks;
    }
    if (fading <= Silence && fading >= -Silence) fading = 0;
  }
  for (int64_t i = 0; i < count * 2; ++i) stereo[i] = Rounded(stereo[i]);
}

}
