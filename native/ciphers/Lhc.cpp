#include <memory>
#include <utility>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/ciphers/SealedBuffer.h"
#include "native/streams/Stream.h"

namespace native {

class LhcCodec {
public:
  std::vector<uint8_t> output;
  // What came out last, here or in the caller's own buffer.
  int32_t length = 0;
  SealedHeader header{};
  CryptoResult cryptoResult = CryptoResult::OK;
};

namespace {

constexpr char Magic[] = "LHCB";

LHC_RESULT ToResult(SealedState state) {
  switch (state) {
  case SealedState::Ok: return LHC_RESULT::OK;
  case SealedState::Short:
  case SealedState::NotMine:
  case SealedState::Encode: return LHC_RESULT::INVALID_STREAM_HEADER;
  case SealedState::HeaderDamaged: return LHC_RESULT::HEADER_CHECKSUM_INCORRECT;
  case SealedState::Version: return LHC_RESULT::INVALID_VERSION;
  case SealedState::Length: return LHC_RESULT::INVALID_STREAM_LENGTH;
  case SealedState::Key: return LHC_RESULT::CRYPTO_FAILED;
  case SealedState::Damaged: return LHC_RESULT::CHECKSUM_INCORRECT;
  }
  return LHC_RESULT::FAILED;
}

bool IsArray(const uint8_t* bytes, int32_t length) { return length >= 0 && (bytes || length == 0); }

LHC_RESULT Encrypt(LhcCodec* codec, const KeyContext* key, ENCODE encode, const uint8_t* bytes,
                   int32_t length, auto&& outputOf) {
  if (!codec) return LHC_RESULT::FAILED;
  codec->length = 0, codec->cryptoResult = CryptoResult::OK;
  int32_t size = lhc_calc_encode_buffer_size(length);
  if (!IsArray(bytes, length) || size < 0) return LHC_RESULT::INVALID_BUFFER_SIZE;
  return Try(LHC_RESULT::ALLOC_FAILED, [&] {
    uint8_t* output = outputOf(size);
    if (!output) return LHC_RESULT::INVALID_BUFFER_SIZE;
    SealedHeader header{.magic = {'L', 'H', 'C', 'B'}, .encode = encode, .length = uint64_t(length)};
    codec->cryptoResult = CloseBuffer(header, key, {bytes, size_t(length)}, output);
    if (Failed(codec->cryptoResult)) return LHC_RESULT::CRYPTO_FAILED;
    codec->length = size;
    return LHC_RESULT::OK;
  });
}

LHC_RESULT Decrypt(LhcCodec* codec, const KeyContext* key, const uint8_t* bytes, int32_t length,
                   auto&& outputOf) {
  auto result = lhc_load_header(codec, bytes, length);
  if (Failed(result)) return result;
  return Try(LHC_RESULT::ALLOC_FAILED, [&] {
    auto size = int32_t(codec->header.length);
    uint8_t* output = outputOf(size);
    if (!output && size > 0) return LHC_RESULT::INVALID_BUFFER_SIZE;
    auto state = BreakBuffer(codec->header, key, {bytes, size_t(length)}, output, codec->cryptoResult);
    if (state == SealedState::Ok) codec->length = size;
    return ToResult(state);
  });
}

// Into the codec's own output, which a failure leaves empty.
auto Own(LhcCodec* codec) {
  return [codec](int32_t size) {
    codec->output.resize(size_t(size));
    return codec->output.data();
  };
}
auto Given(uint8_t* output, int32_t outputLength) {
  return [=](int32_t size) { return size <= outputLength ? output : nullptr; };
}
LHC_RESULT OrClear(LhcCodec* codec, LHC_RESULT result) {
  if (codec && Failed(result)) codec->output.clear();
  return result;
}

}

LhcCodec* lhc_new() {
  return Try<LhcCodec*>(nullptr, [] { return new LhcCodec; });
}
void lhc_delete(LhcCodec** codec) {
  if (codec) delete std::exchange(*codec, nullptr);
}

// −1 for what no buffer can hold.
int32_t lhc_calc_encode_buffer_size(int32_t size) {
  return size < 0 || size > INT32_MAX - SealedOverhead ? -1 : int32_t(size + SealedOverhead);
}
int32_t lhc_calc_decode_buffer_size(const LhcCodec* codec) {
  return codec ? int32_t(codec->header.length) : 0;
}

LHC_RESULT lhc_load_header(LhcCodec* codec, const uint8_t* bytes, int32_t length) {
  if (!codec) return LHC_RESULT::FAILED;
  codec->length = 0, codec->cryptoResult = CryptoResult::OK, codec->header = {};
  if (!IsArray(bytes, length)) return LHC_RESULT::INVALID_BUFFER_SIZE;
  SealedHeader header;
  auto state = ReadHeader(Magic, {bytes, size_t(length)}, header);
  if (state == SealedState::Ok && header.compression) state = SealedState::Encode;
  if (state == SealedState::Ok) codec->header = header;
  return ToResult(state);
}

LHC_RESULT lhc_encrypt(LhcCodec* codec, const KeyContext* key, ENCODE encode, const uint8_t* bytes,
                       int32_t length) {
  return OrClear(codec, Encrypt(codec, key, encode, bytes, length, Own(codec)));
}
LHC_RESULT lhc_encrypt_ex(LhcCodec* codec, const KeyContext* key, ENCODE encode, const uint8_t* bytes,
                          int32_t length, uint8_t* output, int32_t outputLength) {
  return Encrypt(codec, key, encode, bytes, length, Given(output, outputLength));
}
// The mark is checked whatever the option says: without it nobody could vouch for a single byte.
LHC_RESULT lhc_decrypt(LhcCodec* codec, const KeyContext* key, LHC_OPTION, const uint8_t* bytes,
                       int32_t length) {
  return OrClear(codec, Decrypt(codec, key, bytes, length, Own(codec)));
}
LHC_RESULT lhc_decrypt_ex(LhcCodec* codec, const KeyContext* key, LHC_OPTION, const uint8_t* bytes,
                          int32_t length, uint8_t* output, int32_t outputLength) {
  return Decrypt(codec, key, bytes, length, Given(output, outputLength));
}
LHC_RESULT lhc_decrypt_to_stream(LhcCodec* codec, const KeyContext* key, LHC_OPTION option,
                                 const uint8_t* bytes, int32_t length, Stream** stream) {
  if (!stream) return LHC_RESULT::FAILED;
  *stream = nullptr;
  auto result = lhc_decrypt(codec, key, option, bytes, length);
  if (Failed(result)) return result;
  return Try(LHC_RESULT::ALLOC_FAILED, [&] {
    *stream = new MemoryStream(std::exchange(codec->output, {}));
    return LHC_RESULT::OK;
  });
}

CryptoResult lhc_get_crypto_result(const LhcCodec* codec) {
  return codec ? codec->cryptoResult : CryptoResult::FAILED;
}
int32_t lhc_get_length(const LhcCodec* codec) { return codec ? codec->length : 0; }
// Not null for an empty result: that is a result too.
const uint8_t* lhc_get_buffer(const LhcCodec* codec) {
  static constexpr uint8_t Nothing = 0;
  return !codec ? nullptr : codec->output.empty() ? &Nothing : codec->output.data();
}

}
