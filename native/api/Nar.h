#pragma once

// The Nar archive: records known by the hash of their name, with a directory in front of them.

#include <cstdint>

#include "native/api/Result.h"

namespace native {

class NarReader;
class NarWriter;

ENUM_OF(NAR_READER_RESULT, uint32_t, OK = 0, FAILED = 0x80000000, ALLOC_FAILED = 0x80000002,
        HEADER_FAILED = 0x80000004, INCORRECT_FORMAT = 0x80000008, INCORRECT_VERSION = 0x80000010,
        RECORD_FAILED = 0x80000020, RECORD_NOTFOUND = 0x80000040, FILE_CORRUPTED = 0x80000080)

ENUM_OF(NAR_WRITER_RESULT, uint32_t, OK = 0, FAILED = 0x80000000, NAME_INVALID = 0x80000002,
        NAME_DUPLICATE = 0x80000004, HEADER_CLOSED = 0x80000008, TRANSACTION_NOT_STARTED = 0x80000010,
        RECORD_OVERFLOW = 0x80000020)

// A packed record bears COMPRESSED and one of the four formats. Nothing writes or reads enciphered ones.
inline constexpr int64_t NAR_FLAG_COMPRESSED = 2, NAR_FLAG_COMPRESS_BROTLI = 4, NAR_FLAG_COMPRESS_Z = 8,
                         NAR_FLAG_COMPRESS_LZ4 = 16, NAR_FLAG_COMPRESS_LZMA = 32,
                         NAR_FLAG_ENCRYPTED = 0x10000;

struct NAR_RECORD {
  uint64_t Name;
  int64_t Offset;
  int64_t Size;
  int64_t DeflatedSize;
  int64_t PaddingSize;
  int64_t Flags;
  uint32_t CRC;
  uint32_t DUMMY_1, DUMMY_2, DUMMY_3;
};
static_assert(sizeof(NAR_RECORD) == 64);

struct QLT_NAR_WRITE_REQUEST {
  uint64_t Name;
  uint32_t Flags;
};
static_assert(sizeof(QLT_NAR_WRITE_REQUEST) == 16);

}
