#include "core/QueltoSharp/Ciphers/Sidecar.h"

#include <stdexcept>

#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Results.h"

namespace QueltoSharp {
namespace {

using native::MTF_RESULT;

struct NativeMethods {
  STUB(sidecar_new)
  STUB(sidecar_delete)
  STUB(sidecar_encode)
  STUB(sidecar_decode)
  STUB(sidecar_get_length)
  STUB(sidecar_get_data)
  STUB(sidecar_set_key)
  STUB(sidecar_get_crypto_result)
  STUB(sidecar_enable_compression)
};

void Require(MTF_RESULT result) {
  if (native::Failed(result)) throw std::runtime_error(FlagsText(result));
}

// `cipherStep` is the result that only says that the cipher failed; the codec knows why.
Sidecar::Result Take(native::SidecarCodec* context, MTF_RESULT result, MTF_RESULT cipherStep) {
  if (result == cipherStep)
    throw std::runtime_error(FlagsText(NativeMethods::sidecar_get_crypto_result(context)));
  Require(result);
  int32_t length = NativeMethods::sidecar_get_length(context);
  const uint8_t* data = NativeMethods::sidecar_get_data(context);
  if (!data) throw std::logic_error("The codec has no output");
  return {base::List<uint8_t>(data, data + length), length};
}

}

Sidecar::Sidecar() { Require(NativeMethods::sidecar_new(&context_, nullptr)); }
Sidecar::Sidecar(const Ck& halvorne) { Require(NativeMethods::sidecar_new(&context_, halvorne.Obzekt())); }

Sidecar::Result Sidecar::Encode(std::span<const uint8_t> data, ENCODE encode) {
  return Take(context_, NativeMethods::sidecar_encode(context_, encode, data.data(), CountOf(data)),
              MTF_RESULT::ENCODE_FAILED);
}
Sidecar::Result Sidecar::Decode(std::span<const uint8_t> data) {
  return Take(context_, NativeMethods::sidecar_decode(context_, data.data(), CountOf(data)),
              MTF_RESULT::DECODE_FAILED);
}
void Sidecar::SetKey(const Ck& halvorne) {
  Require(NativeMethods::sidecar_set_key(context_, halvorne.Obzekt()));
}
void Sidecar::EnableCompression(COMPRESSION_FORMAT format) {
  Require(NativeMethods::sidecar_enable_compression(context_, format));
}
void Sidecar::Dispose() {
  if (context_) NativeMethods::sidecar_delete(&context_);
  context_ = nullptr;
}

}
