#include "native/archives/Nar.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

#include <bit>
#include <cstddef>

namespace native {

// Header and directory are written as they lie in memory.
static_assert(std::endian::native == std::endian::little);

NarHeader MakeNarHeader(std::span<const NAR_RECORD> directory) {
  NarHeader header{{'V', 'N', 'A', 'R'}, 1, directory.size(), 0};
  header.checksum = XXH3_64bits_withSeed(directory.data(), directory.size_bytes(),
                                         XXH3_64bits(&header, offsetof(NarHeader, checksum)));
  return header;
}

bool NarFormat(int64_t flags, std::optional<COMPRESSION_FORMAT>& format) {
  using enum COMPRESSION_FORMAT;
  format.reset();
  switch (flags) {
  case NAR_FLAG_COMPRESSED | NAR_FLAG_COMPRESS_BROTLI: format = QLT_COMPRESSION_FORMAT_BROTLI; break;
  case NAR_FLAG_COMPRESSED | NAR_FLAG_COMPRESS_Z: format = QLT_COMPRESSION_FORMAT_ZLIB; break;
  case NAR_FLAG_COMPRESSED | NAR_FLAG_COMPRESS_LZ4: format = QLT_COMPRESSION_FORMAT_LZ4; break;
  case NAR_FLAG_COMPRESSED | NAR_FLAG_COMPRESS_LZMA: format = QLT_COMPRESSION_FORMAT_LZMA; break;
  }
  return format || flags == 0;
}

}
