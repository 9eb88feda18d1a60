#include "core/QueltoSharp/Ciphers/LHC.h"

#include <stdexcept>

#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Results.h"

namespace QueltoSharp {
namespace {

using native::LHC_OPTION;

struct NativeMethods {
  STUB(lhc_new)
  STUB(lhc_delete)
  STUB(lhc_encrypt)
  STUB(lhc_encrypt_ex)
  STUB(lhc_decrypt)
  STUB(lhc_decrypt_ex)
  STUB(lhc_decrypt_to_stream)
  STUB(lhc_get_crypto_result)
  STUB(lhc_get_length)
  STUB(lhc_get_buffer)
  STUB(lhc_calc_encode_buffer_size)
  STUB(lhc_calc_decode_buffer_size)
  STUB(lhc_load_header)
};

LHC_OPTION Option(bool calcSum) { return calcSum ? LHC_OPTION::VALIDATE_CHECKSUM : LHC_OPTION::NONE; }

void Resize(std::shared_ptr<LHC::Bytes>& buffer, int32_t size) {
  if (!buffer) buffer = std::make_shared<LHC::Bytes>(LHC::Bytes::Empty());
  buffer->resize(std::size_t(std::max(size, 0)));
}

}

LHC::LHC(std::shared_ptr<Ck> halvorne) : halvorne_(std::move(halvorne)), context_(NativeMethods::lhc_new()) {}

void LHC::Require(LHC_RESULT result) const {
  if (result == LHC_RESULT::CRYPTO_FAILED) {
    throw std::runtime_error(FlagsText(NativeMethods::lhc_get_crypto_result(context_)));
  }
  if (native::Failed(result)) throw std::runtime_error(FlagsText(result));
}

LHC::Result LHC::Copy() const {
  int32_t length = NativeMethods::lhc_get_length(context_);
  const uint8_t* data = NativeMethods::lhc_get_buffer(context_);
  if (!data) throw std::logic_error("The codec has no output");
  return {std::make_shared<Bytes>(data, data + length), length};
}

LHC::Result LHC::Encode(std::span<const uint8_t> data, ENCODE encode) {
  Require(NativeMethods::lhc_encrypt(context_, Key(), encode, data.data(), CountOf(data)));
  return Copy();
}
LHC::Result LHC::Decode(std::span<const uint8_t> data, bool calcSum) {
  Require(NativeMethods::lhc_decrypt(context_, Key(), Option(calcSum), data.data(), CountOf(data)));
  return Copy();
}

LHC::Result LHC::EncodeEx(std::span<const uint8_t> data, ENCODE encode) {
  Resize(encodeBuffer_, NativeMethods::lhc_calc_encode_buffer_size(CountOf(data)));
  auto size = int32_t(encodeBuffer_->size());
  Require(NativeMethods::lhc_encrypt_ex(context_, Key(), encode, data.data(), CountOf(data),
                                        encodeBuffer_->data(), size));
  return {encodeBuffer_, size};
}
LHC::Result LHC::DecodeEx(std::span<const uint8_t> data, bool calcSum) {
  if (auto result = NativeMethods::lhc_load_header(context_, data.data(), CountOf(data));
      native::Failed(result)) {
    throw std::runtime_error(FlagsText(result));
  }
  Resize(decodeBuffer_, NativeMethods::lhc_calc_decode_buffer_size(context_));
  Require(NativeMethods::lhc_decrypt_ex(context_, Key(), Option(calcSum), data.data(), CountOf(data),
                                        decodeBuffer_->data(), int32_t(decodeBuffer_->size())));
  Resize(decodeBuffer_, NativeMethods::lhc_get_length(context_));
  return {decodeBuffer_, int32_t(decodeBuffer_->size())};
}

std::unique_ptr<UltraQueltoStream> LHC::DecodeToSteam(std::span<const uint8_t> data, bool calcSum) {
  native::Stream* stream = nullptr;
  Require(NativeMethods::lhc_decrypt_to_stream(context_, Key(), Option(calcSum), data.data(), CountOf(data),
                                               &stream));
  return std::make_unique<UltraQueltoStream>(stream, true);
}

LHC_RESULT LHC::ScanDataBlock(std::span<const uint8_t> data) {
  auto* codec = NativeMethods::lhc_new();
  if (!codec) return LHC_RESULT::ALLOC_FAILED;
  auto result = NativeMethods::lhc_load_header(codec, data.data(), CountOf(data));
  NativeMethods::lhc_delete(&codec);
  return result;
}

void LHC::Dispose() {
  encodeBuffer_ = decodeBuffer_ = nullptr;
  if (context_) NativeMethods::lhc_delete(&context_);
  context_ = nullptr;
  if (halvorne_) halvorne_->Dispose();
  halvorne_ = nullptr;
}

}
