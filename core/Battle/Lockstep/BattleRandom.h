#pragma once

#include <cstdint>
#include <random>

namespace Battle {

// The one source of chance that may change a battle. Every member of a room has the same seed and draws in
// the same order.
class BattleRandom {
public:
  explicit BattleRandom(int32_t seed = 0) : rand(uint32_t(seed)) {}
  // 0 or more.
  int32_t Next() { return int32_t(rand() >> 1); }

private:
  // Its sequence is laid down in the language's standard.
  std::mt19937 rand;
};

}
