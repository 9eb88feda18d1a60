#include "native/archives/Archive.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

#include <bit>
#include <cstddef>
#include <cstring>

#include "native/api/Entries.h"

namespace native {
namespace {

// Header, entries and footer are written as they lie in memory.
static_assert(std::endian::native == std::endian::little);
constexpr char Magic[4] = {'W', 'V', 'F', 'M'};
constexpr uint16_t CurrentVersion = 1;

uint64_t Checksum(const ArchiveHeader& header) {
  return XXH3_64bits(&header, offsetof(ArchiveHeader, checksum));
}

}

CryptoResult MakeHeader(ArchiveHeader& header, const KeyContext* key, Seal& seal) {
  std::memcpy(header.magic, Magic, sizeof Magic);
  header.version = CurrentVersion, header.size = sizeof header;
  header.salt = Seal::NewSalt();
  auto result = seal.Open(key, header.encode, header.salt, {Magic, sizeof Magic});
  header.keyCheck = seal.KeyCheck();
  header.checksum = Checksum(header);
  return result;
}

WaveFormReaderResult CheckHeader(const ArchiveHeader& header, int64_t size) {
  if (std::memcmp(header.magic, Magic, sizeof Magic) != 0) return WaveFormReaderResult::NVALID_FORMAT;
  if (size < int64_t(sizeof header)) return WaveFormReaderResult::FILE_CORRUPTED;
  if (header.checksum != Checksum(header)) return WaveFormReaderResult::CHECKSUM_ERROR;
  if (header.version != CurrentVersion || header.size != sizeof header) {
    return WaveFormReaderResult::INVALID_VERSION;
  }
  bool fits = header.blockSize >= uint32_t(LeastBlockSize) && header.blockSize <= uint32_t(MostBlockSize);
  return fits ? WaveFormReaderResult::OK : WaveFormReaderResult::NVALID_FORMAT;
}

CryptoResult OpenSeal(const ArchiveHeader& header, const KeyContext* key, Seal& seal) {
  auto result = seal.Open(key, header.encode, header.salt, {Magic, sizeof Magic});
  if (Failed(result)) return result;
  return seal.KeyCheck() == header.keyCheck ? CryptoResult::OK : CryptoResult::INVALID_KEY;
}

uint64_t FooterChecksum(const ArchiveHeader& header, const ArchiveFooter& footer) {
  return XXH3_64bits_withSeed(&footer, offsetof(ArchiveFooter, checksum), header.checksum);
}

std::vector<uint8_t> IndexHeader(const ArchiveHeader& header, const ArchiveFooter& footer) {
  auto first = BytesOf(header), second = BytesOf(footer);
  std::vector<uint8_t> bytes(first.begin(), first.end());
  bytes.insert(bytes.end(), second.begin(), second.end());
  return bytes;
}

uint64_t AddToSum(uint64_t sum, std::span<const uint8_t> block) {
  return XXH3_64bits_withSeed(block.data(), block.size(), sum);
}

// Both spellings count, so a name that has a letter without a counterpart differs from all others. 0 stands
// for a record without a name.
uint64_t QltWaveFormCalcStringHash(const uint8_t* lower, const uint8_t* upper, uint32_t length) {
  if (!lower || !upper) length = 0;
  uint64_t hash = XXH3_64bits_withSeed(lower, length, XXH3_64bits(upper, length));
  return hash ? hash : 1;
}

}
