#pragma once

// Data kept in picture files.

#include <cstdint>

#include "native/api/Result.h"

namespace native {

class ApngWriter;

ENUM_OF(PngResult, uint32_t, OK = 0, FAILED = 0x80000000, E_STRUCTURE = 0x40000000, INVALID_IHDR = 0xC0000001,
        INVALID_PLTE = 0xC0000002, INVALID_TEXT = 0xC0000004, INVALID_KEYWORD = 0xC0000008,
        INVALID_IDAT = 0xC0000010, VERSION_UNMATCH = 0x80008000, TAG_UNMATCH = 0x80010000,
        TAG_LENGTH_UNMATCH = 0x80020000)

// Whose data it is: it is only handed out to who asks for the same tag and version.
struct PNG_STRUCT {
  const char* Tag;
  int32_t Version;
};

// A record is known by the hashes of its name in both cases.
struct QLT_APNG_RECORD {
  uint32_t NameUpper;
  uint32_t NameLower;
  int64_t Offset;
  int64_t Length;
};

}
