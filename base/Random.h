#pragma once

#include <concepts>
#include <cstdint>
#include <span>

namespace base {

// The source of chance outside the battle, safe to use from any thread. A test seeds it.
class Random {
public:
  static void Seed(uint64_t seed);
  // From low up to, not including, high; low when the range is empty.
  static int64_t Between(std::integral auto low, std::integral auto high) {
    return Whole(int64_t(low), int64_t(high));
  }
  static float Between(float low, float high);
  // From 0 up to, not including, 1.
  static double Fraction();

private:
  static int64_t Whole(int64_t low, int64_t high);
};

// What nobody may guess: keys, tokens, identifiers that open an account.
void SecureRandom(std::span<uint8_t> bytes);

}
