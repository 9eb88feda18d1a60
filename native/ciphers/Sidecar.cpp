#include <memory>
#include <utility>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/ciphers/SealedBuffer.h"
#include "native/streams/Compression.h"

namespace native {

class SidecarCodec {
public:
  const KeyContext* key = nullptr;
  COMPRESSION_FORMAT compression = COMPRESSION_FORMAT(0);
  std::vector<uint8_t> output;
  CryptoResult cryptoResult = CryptoResult::OK;
};

namespace {

constexpr char Magic[] = "SDCR";

MTF_RESULT Encode(SidecarCodec& codec, ENCODE encode, std::span<const uint8_t> content) {
  SealedHeader header{.magic = {'S', 'D', 'C', 'R'}, .encode = encode, .length = content.size()};
  std::vector<uint8_t> packed;
  // What doesn't get smaller stays as it is.
  if (codec.compression != COMPRESSION_FORMAT(0) && !content.empty()) {
    if (!Compress(codec.compression, content, packed)) return MTF_RESULT::FAILED;
    if (packed.size() < content.size()) header.compression = uint32_t(codec.compression), content = packed;
  }
  codec.output.resize(content.size() + size_t(SealedOverhead));
  codec.cryptoResult = CloseBuffer(header, codec.key, content, codec.output.data());
  return codec.cryptoResult == CryptoResult::INVALID_ENCODE ? MTF_RESULT::INVALID_ENCODING
         : Failed(codec.cryptoResult)                       ? MTF_RESULT::ENCODE_FAILED
                                                            : MTF_RESULT::OK;
}

MTF_RESULT Decode(SidecarCodec& codec, std::span<const uint8_t> buffer) {
  SealedHeader header;
  auto state = ReadHeader(Magic, buffer, header);
  if (state == SealedState::Ok) {
    codec.output.resize(size_t(header.stored));
    state = BreakBuffer(header, codec.key, buffer, codec.output.data(), codec.cryptoResult);
  }
  switch (state) {
  case SealedState::Ok: break;
  case SealedState::Short: return MTF_RESULT::INVALID_HEADER_LENGTH;
  case SealedState::NotMine: return MTF_RESULT::INVALID_MAGIC;
  case SealedState::HeaderDamaged: return MTF_RESULT::HEADER_CHECKSUM_INCORRECT;
  case SealedState::Version: return MTF_RESULT::VERSION_INVALID;
  case SealedState::Encode: return MTF_RESULT::INVALID_METHOD;
  case SealedState::Length: return MTF_RESULT::INVALID_STREAM_LENGTH;
  case SealedState::Key: return MTF_RESULT::DECODE_FAILED;
  case SealedState::Damaged: return MTF_RESULT::CHECKSUM_INCORRECT;
  }
  if (!header.compression) return MTF_RESULT::OK;
  std::vector<uint8_t> content;
  if (!Decompress(COMPRESSION_FORMAT(header.compression), codec.output, header.length, content)) {
    return MTF_RESULT::INVALID_FLAG;
  }
  codec.output.swap(content);
  return MTF_RESULT::OK;
}

// A failed call leaves nothing behind that could pass for its result.
MTF_RESULT Run(SidecarCodec* codec, const uint8_t* bytes, int32_t length, int64_t most, auto&& work) {
  if (!codec) return MTF_RESULT::FAILED;
  codec->output.clear();
  codec->cryptoResult = CryptoResult::OK;
  if (length < 0 || length > most || (!bytes && length > 0)) return MTF_RESULT::INVALID_DATA_LENGTH;
  auto result = Try(MTF_RESULT::ALLOC_FAILED, [&] { return work(std::span(bytes, size_t(length))); });
  if (Failed(result)) codec->output.clear();
  return result;
}

}

MTF_RESULT sidecar_new(SidecarCodec** codec, const KeyContext* key) {
  if (!codec) return MTF_RESULT::FAILED;
  *codec = nullptr;
  return Try(MTF_RESULT::ALLOC_FAILED, [&] {
    *codec = new SidecarCodec;
    (*codec)->key = key;
    return MTF_RESULT::OK;
  });
}
void sidecar_delete(SidecarCodec** codec) {
  if (codec) delete std::exchange(*codec, nullptr);
}
MTF_RESULT sidecar_set_key(SidecarCodec* codec, const KeyContext* key) {
  if (!codec) return MTF_RESULT::FAILED;
  codec->key = key;
  return MTF_RESULT::OK;
}
MTF_RESULT sidecar_enable_compression(SidecarCodec* codec, COMPRESSION_FORMAT format) {
  if (!codec) return MTF_RESULT::FAILED;
  if (!Try(false, [&] { return Coder::Compressor(format) != nullptr; })) return MTF_RESULT::INVALID_FLAG;
  codec->compression = format;
  return MTF_RESULT::OK;
}

MTF_RESULT sidecar_encode(SidecarCodec* codec, ENCODE encode, const uint8_t* bytes, int32_t length) {
  return Run(codec, bytes, length, INT32_MAX - SealedOverhead,
             [&](std::span<const uint8_t> content) { return Encode(*codec, encode, content); });
}
MTF_RESULT sidecar_decode(SidecarCodec* codec, const uint8_t* bytes, int32_t length) {
  return Run(codec, bytes, length, INT32_MAX,
             [&](std::span<const uint8_t> buffer) { return Decode(*codec, buffer); });
}

CryptoResult sidecar_get_crypto_result(const SidecarCodec* codec) {
  return codec ? codec->cryptoResult : CryptoResult::FAILED;
}
int32_t sidecar_get_length(const SidecarCodec* codec) { return codec ? int32_t(codec->output.size()) : 0; }
// Not null for an empty result: that is a result too.
const uint8_t* sidecar_get_data(const SidecarCodec* codec) {
  static constexpr uint8_t Nothing = 0;
  return !codec ? nullptr : codec->output.empty() ? &Nothing : codec->output.data();
}

}
