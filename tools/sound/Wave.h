#pragma once

// Sound while it is being made: one track of samples, or two for left and right, at the rate of everything
// that the game plays.

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <string_view>
#include <vector>

namespace sound {

constexpr int Rate = 44'100;
constexpr double Turn = 2 * std::numbers::pi;

using Track = std::vector<float>;
// One or two tracks of the same length.
using Wave = std::vector<Track>;

inline Wave Silence(std::size_t tracks, std::size_t length) { return Wave(tracks, Track(length)); }
inline std::size_t Length(const Wave& wave) { return wave.empty() ? 0 : wave.front().size(); }
inline std::size_t Samples(double seconds) { return seconds > 0 ? std::size_t(seconds * Rate) : 0; }
inline double FromDecibel(double decibel) { return std::pow(10, decibel / 20); }

// Random numbers that are the same on every run: each use has a seed of its own.
class Chance {
public:
  explicit Chance(std::string_view seed);
  // Around 0, two thirds of them within 1.
  double Normal();

private:
  double Fraction();
  uint64_t state_;
  double spare_ = 0;
  bool hasSpare_ = false;
};

Track Noise(std::string_view seed, std::size_t length);
// With a track of its own for each ear.
Wave Noise(std::string_view seed, std::size_t tracks, std::size_t length);

}
