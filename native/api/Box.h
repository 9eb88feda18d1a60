#pragma once

// A container of boxes, each with a type of four letters.

#include <array>
#include <cstdint>

#include "native/api/Result.h"

namespace native {

class BoxReader;

// EOF alone is a macro of the standard library.
ENUM_OF(BOX_READER_RESULT, uint32_t, OK = 0, EOF_ = 1, FAIL = 2)

// Where a box's content lies, and how long it is.
struct QLT_BOX_INFO {
  int64_t BoxSize = 0;
  std::array<uint8_t, 4> BoxType{};
  int64_t Offset = 0;
};
static_assert(sizeof(QLT_BOX_INFO) == 24);

}
