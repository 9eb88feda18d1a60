#pragma once

// Records of an archive are found by the hash of their name, in whatever case the name is written.

#include <concepts>
#include <cstdint>
#include <span>

#include "base/Text.h"

namespace QueltoSharp {

struct WaveFormHash {
  uint32_t Hash = 0;
  void Reset() { Hash = 0; }

  // The hash of a name from its lower-case and its upper-case bytes, which must be equally many. A negative
  // length means all of them; one beyond them throws std::out_of_range.
  static uint64_t CalcStringHash(std::span<const uint8_t> beit, std::span<const uint8_t> beit2, int length);
};

struct WaveFormString {
  WaveFormString() = default;
  WaveFormString(base::Text name);
  // Any text will do where a name is wanted.
  template <std::convertible_to<base::Text> T>
  WaveFormString(const T& name) : WaveFormString(base::Text(name)) {}

  base::Text String;
  uint64_t Hash = 0;
};

}
