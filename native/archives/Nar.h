#pragma once

// A Nar archive as it lies on disk: header, directory, records. Its size isn't known while it is read by
// places, so everything is found from the front. The writer therefore has to know beforehand how many records
// may come, and fills in header and directory when the last one is written.

#include <optional>
#include <span>

#include "native/api/Ciphers.h"
#include "native/api/Nar.h"

namespace native {

struct NarHeader {
  char magic[4];
  uint32_t version;
  uint64_t recordCount;
  // Of what stands before it here, and of the directory.
  uint64_t checksum;
};
static_assert(sizeof(NarHeader) == 24);

NarHeader MakeNarHeader(std::span<const NAR_RECORD> directory);

// How a record with these flags is packed, if it is. False for flags that nothing here can read.
bool NarFormat(int64_t flags, std::optional<COMPRESSION_FORMAT>& format);

}
