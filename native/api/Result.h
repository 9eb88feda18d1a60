#pragma once

// What every family of entries answers with: an unsigned 32-bit number, 0 for success, bit 31 set for every
// failure. An entry that makes an object answers null instead.

#include <cstdint>

#include "base/Enum.h"

namespace native {

ENUM_OF(QLT_RESULT, uint32_t, OK = 0, FAILED = 0x80000000)

template <class E>
  requires std::is_enum_v<E>
constexpr bool Failed(E result) {
  return (uint32_t(result) & 0x80000000) != 0;
}

}
