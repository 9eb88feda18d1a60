#pragma once

#include <array>
#include <cstdint>
#include <random>

namespace QueltoSharp {

// An identifier of 128 bits.
struct IID {
  uint32_t Data1 = 0;
  uint16_t Data2 = 0;
  uint16_t Data3 = 0;
  std::array<uint8_t, 8> Data4{};

  // A new one by chance: from `rnd`, or from a generator of its own.
  static IID Generate(std::mt19937* rnd = nullptr);

  bool operator==(const IID&) const = default;
  // Of this very object: equal ones need not share it.
  std::size_t GetHashCode() const;
};

}
