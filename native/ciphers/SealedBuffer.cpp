#include "native/ciphers/SealedBuffer.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

#include <bit>
#include <cstddef>
#include <cstring>

namespace native {
namespace {

// Headers are written as they lie in memory.
static_assert(std::endian::native == std::endian::little);
constexpr uint16_t CurrentVersion = 1;

uint64_t Checksum(const SealedHeader& header) {
  return XXH3_64bits(&header, offsetof(SealedHeader, checksum));
}
std::span<const uint8_t> Bytes(const SealedHeader& header) {
  return {reinterpret_cast<const uint8_t*>(&header), sizeof header};
}
std::string_view Purpose(const SealedHeader& header) { return {header.magic, sizeof header.magic}; }

}

CryptoResult CloseBuffer(SealedHeader header, const KeyContext* key, std::span<const uint8_t> content,
                         uint8_t* output) {
  header.version = CurrentVersion, header.size = sizeof header;
  header.stored = content.size();
  header.salt = Seal::NewSalt();
  Seal seal;
  if (auto result = seal.Open(key, header.encode, header.salt, Purpose(header)); Failed(result))
    return result;
  header.keyCheck = seal.KeyCheck();
  header.checksum = Checksum(header);
  std::memcpy(output, &header, sizeof header);
  output += sizeof header;
  return seal.Close(0, Bytes(header), content, output, output + content.size()) ? CryptoResult::OK
                                                                                : CryptoResult::FAILED;
}

SealedState ReadHeader(const char (&magic)[5], std::span<const uint8_t> buffer, SealedHeader& header) {
  if (buffer.size() < sizeof header.magic) return SealedState::Short;
  if (std::memcmp(buffer.data(), magic, sizeof header.magic) != 0) return SealedState::NotMine;
  if (buffer.size() < sizeof header) return SealedState::Short;
  std::memcpy(&header, buffer.data(), sizeof header);
  if (header.checksum != Checksum(header)) return SealedState::HeaderDamaged;
  if (header.version != CurrentVersion || header.size != sizeof header) return SealedState::Version;
  bool fits = buffer.size() >= uint64_t(SealedOverhead) &&
              header.stored == buffer.size() - uint64_t(SealedOverhead) && header.length <= INT32_MAX &&
              (header.compression || header.length == header.stored);
  return fits ? SealedState::Ok : SealedState::Length;
}

SealedState BreakBuffer(const SealedHeader& header, const KeyContext* key, std::span<const uint8_t> buffer,
                        uint8_t* output, CryptoResult& result) {
  Seal seal;
  result = seal.Open(key, header.encode, header.salt, Purpose(header));
  if (result == CryptoResult::INVALID_ENCODE) return SealedState::Encode;
  if (!Failed(result) && seal.KeyCheck() != header.keyCheck) result = CryptoResult::INVALID_KEY;
  if (Failed(result)) return SealedState::Key;
  auto content = buffer.subspan(sizeof header, size_t(header.stored));
  return seal.Break(0, Bytes(header), content, content.data() + content.size(), output)
             ? SealedState::Ok
             : SealedState::Damaged;
}

}
