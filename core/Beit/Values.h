#pragma once

// Small values that only records know: a decimal number and a GUID, kept as they are stored.

#include <array>
#include <cstdint>

namespace BeitLeader {

// A 96-bit whole number, divided by ten as often as bits 16 to 23 of the flags say; bit 31 is the sign.
struct Decimal {
  int32_t Flags = 0;
  uint32_t High = 0;
  uint32_t Low = 0;
  uint32_t Middle = 0;
  bool operator==(const Decimal&) const = default;
};

// The groups of the usual text form: 00112233-4455-6677-8899-aabbccddeeff.
struct Guid {
  uint32_t First = 0;
  uint16_t Second = 0;
  uint16_t Third = 0;
  std::array<uint8_t, 8> Rest{};
  bool operator==(const Guid&) const = default;
};

static_assert(sizeof(Decimal) == 16 && sizeof(Guid) == 16);

}
