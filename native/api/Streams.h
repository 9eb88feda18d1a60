#pragma once

// Streams as both sides see them: a handle on the library's side, or a record of callbacks behind which the
// game keeps a stream of its own.

#include <cstdint>

#include "native/api/Result.h"

namespace native {

class Stream;
class BlockIO;

// Bit 30 reads, bit 29 writes, bit 28 does both; bits 27 and 26 make a missing file and cut an existing one.
ENUM_OF(FILE_MODE, uint32_t, READ = 0x40000000, WRITE = 0x2C000000, READ_WRITE = 0x1C000000,
        OVERWRITE = 0x10000000)
ENUM_OF(SEEK_ORIGIN, uint32_t, BEGIN, CURRENT, END)

// The first argument of every callback is `obzekt`. Reads and writes handle size × count bytes and answer
// with the number of bytes, reads 0 at the end; a negative number is a failure.
struct KomStream {
  void* obzekt;
  void* stateObzekt;
  int64_t (*Read)(void* obzekt, uint8_t* buffer, int32_t size, int32_t count);
  int64_t (*Write)(void* obzekt, const uint8_t* bytes, int32_t size, int32_t count);
  void (*Flush)(void* obzekt);
  int64_t (*Seek)(void* obzekt, int64_t position, SEEK_ORIGIN origin);
  void (*Close)(void* obzekt);
  void (*Destruct)(void* obzekt);
  int64_t (*Position)(void* obzekt);
  int64_t (*Length)(void* obzekt);
  bool (*CanRead)(void* obzekt);
  bool (*CanWrite)(void* obzekt);
  bool (*CanSeek)(void* obzekt);
};
static_assert(sizeof(KomStream) == 13 * sizeof(void*));

// Bytes by their place in a file; `done` receives how many there were.
struct KomBlockIO {
  void* obzekt;
  void* stateObzekt;
  QLT_RESULT (*Read)(void* obzekt, int64_t offset, uint8_t* buffer, int32_t size, int32_t* done);
  QLT_RESULT (*Write)(void* obzekt, int64_t offset, const uint8_t* bytes, int32_t size, int32_t* done);
  QLT_RESULT (*Flush)(void* obzekt);
  void (*Close)(void* obzekt);
};
static_assert(sizeof(KomBlockIO) == 6 * sizeof(void*));

}
