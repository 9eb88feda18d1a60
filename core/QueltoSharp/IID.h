#pragma once

#include <array>
#include <cstdint>

namespace QueltoSharp {

// An identifier of 128 bits.
struct IID {
  uint32_t Data1 = 0;
  uint16_t Data2 = 0;
  uint16_t Data3 = 0;
  std::array<uint8_t, 8> Data4{};

  // A new one by chance.
  static IID Generate();

  bool operator==(const IID&) const = default;
  std::size_t GetHashCode() const;
};

}
