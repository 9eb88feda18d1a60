/*
 * Makes an archive's header, whose checksum covers its directory too, and translates an entry's
 * flags into a compression format.
 */
#include "native/Nar.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

#include <bit>
#include <cstddef>

namespace native {

// Header and directory are written as they lie in memory.
static_assert(std::endian::native == std::endian::little);

NarHeader MakeNarHeader(std::span<const NAR_RECORD> directory) {
  NarHeader header{{'V', 'N', 'A', 'R'}, 1, directory.size(), 0};
  // The hash of the fields before the checksum seeds that of the directory, so a change in either
  // shows. Checking needs the same order.
  header.checksum = XXH3_64bits_withSeed(directory.data(), directory.size_bytes(),
                                         XXH3_64bits(&header, offsetof(NarHeader, checksum)));
  return header;
}

// True with an empty format means uncompressed. 6 is Brotli; 2 alone, or two formats at once,
// gives false.
bool NarFormat(int64_t flags, std::optional<COMPRESSION_FORMAT>& format) {
  constexpr int64_t Compressed = 2, Brotli = 4, Z = 8, Lz4 = 16, Lzma = 32;
  format.reset();
  switch (flags) {
  case 0: return true;
  case Compressed | Brotli: format = COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_BROTLI; return true;
  case Compressed | Z: format = COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_ZLIB; return true;
  case Compressed | Lz4: format = COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_LZ4; return true;
  case Compressed | Lzma: format = COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_LZMA; return true;
  default: return false;
  }
}

}
