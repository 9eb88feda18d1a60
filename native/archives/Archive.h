#pragma once

// A record archive as it lies on disk. It is written from front to back and opened from its end:
//
//   header   how the archive is sealed, and how long its blocks are
//   blocks   the records one after the other, each cut into blocks, each block with a mark of its own
//   index    the entries of all records, then the tags, under one mark that covers header and footer too
//   footer   where the index begins
//
// A block's number under the seal is its place in the archive, so no block can stand in for another. Whatever
// isn't shorter when compressed is stored as it is. A compressed record of several blocks ends with the
// length that each has in the archive, so that any of them is found without reading those before it.

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "native/api/WaveForm.h"
#include "native/ciphers/Seal.h"

namespace native {

struct ArchiveHeader {
  char magic[4];
  uint16_t version;
  uint16_t size;
  ENCODE encode;
  uint32_t blockSize;
  Seal::Salt salt;
  uint64_t keyCheck;
  uint64_t checksum;
};
static_assert(sizeof(ArchiveHeader) == 48);

struct ArchiveFooter {
  int64_t index;
  int64_t recordCount;
  // Of the header and of what stands before it here. It shows a cut file without any key.
  uint64_t checksum;
};
static_assert(sizeof(ArchiveFooter) == 24);

// Long enough for compression to find repetitions, short enough to stay in the processor's cache.
inline constexpr int32_t DefaultBlockSize = 128 * 1024;
inline constexpr int32_t LeastBlockSize = 1024;
inline constexpr int32_t MostBlockSize = 16 << 20;

// A text or a picture that describes the archive. `id` is four letters.
struct ArchiveTag {
  uint32_t id = 0;
  std::vector<uint8_t> content;
};

// Fills in what identifies a header, and opens its seal.
CryptoResult MakeHeader(ArchiveHeader& header, const KeyContext* key, Seal& seal);
// `size` is how many of the header's bytes the file has; the rest are zero.
WaveFormReaderResult CheckHeader(const ArchiveHeader& header, int64_t size);
CryptoResult OpenSeal(const ArchiveHeader& header, const KeyContext* key, Seal& seal);

uint64_t FooterChecksum(const ArchiveHeader& header, const ArchiveFooter& footer);
// What the mark of the index vouches for besides the index.
std::vector<uint8_t> IndexHeader(const ArchiveHeader& header, const ArchiveFooter& footer);

// The length of a record's block before it was compressed.
inline int64_t BlockLength(const QLT_WAVEFORM_RECORD& record, int64_t blockSize, int64_t block) {
  return std::min(blockSize, record.Length - block * blockSize);
}
// A sum over a record's blocks in their order; `sum` is that of the blocks before, 0 for none.
uint64_t AddToSum(uint64_t sum, std::span<const uint8_t> block);

template <class T> std::span<const uint8_t> BytesOf(const T& value) {
  return {reinterpret_cast<const uint8_t*>(&value), sizeof value};
}

}
