#pragma once

// A whole buffer under one seal: a header that tells how it was sealed, the content, and the mark. Sidecar
// and LHC are two kinds of it. The header's own checksum tells damage from a wrong key, and the mark covers
// the header too.

#include <cstdint>
#include <span>

#include "native/ciphers/Seal.h"

namespace native {

struct SealedHeader {
  char magic[4];
  uint16_t version;
  uint16_t size;
  ENCODE encode;
  // A COMPRESSION_FORMAT, or 0.
  uint32_t compression;
  // Of the content, and of what lies in the buffer between header and mark.
  uint64_t length;
  uint64_t stored;
  Seal::Salt salt;
  uint64_t keyCheck;
  uint64_t checksum;
};
static_assert(sizeof(SealedHeader) == 64);

enum class SealedState { Ok, Short, NotMine, HeaderDamaged, Version, Encode, Length, Key, Damaged };

inline constexpr int64_t SealedOverhead = sizeof(SealedHeader) + Seal::MarkSize;

// `header` brings magic, encode, compression and length. The output takes SealedOverhead more bytes than
// `content`.
CryptoResult CloseBuffer(SealedHeader header, const KeyContext* key, std::span<const uint8_t> content,
                         uint8_t* output);

// Checks everything that needs no key.
SealedState ReadHeader(const char (&magic)[5], std::span<const uint8_t> buffer, SealedHeader& header);
// `output` takes header.stored bytes. `result` says more when the answer is Key.
SealedState BreakBuffer(const SealedHeader& header, const KeyContext* key, std::span<const uint8_t> buffer,
                        uint8_t* output, CryptoResult& result);

}
