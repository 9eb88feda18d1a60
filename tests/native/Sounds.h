/*
 * Builds WAV files in memory for the tests, a 44-byte header followed by 32-bit float stereo
 * samples.
 */
#pragma once

#include <cstring>
#include <functional>
#include <vector>

#include "native/streams/Stream.h"

// A WAV file of that many stereo frames; `sample` gives both sides of each, from −1 to 1.
inline std::vector<uint8_t> Wav(int32_t frames, const std::function<float(int32_t)>& sample,
                                int32_t rate = 44'100) {
  std::vector<uint8_t> file(44 + size_t(frames) * 8);
  // Writes as many bytes as the type of `value` has, so the int16_t casts keep two-byte fields
  // from overwriting their neighbours.
  auto put = [&](size_t at, auto value) { std::memcpy(file.data() + at, &value, sizeof value); };
  std::memcpy(file.data(), "RIFF", 4), std::memcpy(file.data() + 8, "WAVEfmt ", 8);
  std::memcpy(file.data() + 36, "data", 4);
  put(4, int32_t(file.size() - 8)), put(16, 16), put(20, int16_t(3)), put(22, int16_t(2)), put(24, rate);
  put(28, rate * 8), put(32, int16_t(8)), put(34, int16_t(32)), put(40, frames * 8);
  // `sample` is called twice per frame, so it must give the same value both times.
  for (int32_t i = 0; i < frames; ++i) put(44 + size_t(i) * 8, sample(i)), put(48 + size_t(i) * 8, sample(i));
  return file;
}
