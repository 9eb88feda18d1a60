/*
 * Turns a text into repeatable noise: the seed sets the state, Fraction steps it on, and Normal
 * makes two numbers from two fractions, keeping one for the next call.
 */
#include "tools/sound/Wave.h"

#include <string>

namespace sound {

// FNV-1a spreads the seeds, SplitMix64 draws the numbers.
Chance::Chance(std::string_view seed) : state_(0xCBF29CE484222325) {
  for (char c : seed) state_ = (state_ ^ uint8_t(c)) * 0x100000001B3;
}
double Chance::Fraction() {
  uint64_t z = state_ += 0x9E3779B97F4A7C15;
  z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
  z = (z ^ z >> 27) * 0x94D049BB133111EB;
  return double((z ^ z >> 31) >> 11) * 0x1p-53;
}
double Chance::Normal() {
  if (hasSpare_) return hasSpare_ = false, spare_;
  // Fraction can be 0 but never 1, so the logarithm gets a number above 0 and stays finite.
  double far = std::sqrt(-2 * std::log(1 - Fraction())), angle = Turn * Fraction();
  spare_ = far * std::sin(angle), hasSpare_ = true;
  return far * std::cos(angle);
}

Track Noise(std::string_view seed, std::size_t length) {
  Chance chance(seed);
  Track track(length);
  for (auto& sample : track) sample = chance.Normal();
  return track;
}
Wave Noise(std::string_view seed, std::size_t tracks, std::size_t length) {
  Wave wave;
  for (std::size_t i = 0; i < tracks; ++i)
    wave.push_back(Noise(std::string(seed) + '/' + std::to_string(i), length));
  return wave;
}

}
