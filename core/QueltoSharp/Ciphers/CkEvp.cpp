#include "core/QueltoSharp/Ciphers/CkEvp.h"

#include <utility>

#include "core/QueltoSharp/Binding/Count.h"

namespace QueltoSharp {
namespace {

struct NativeMethods {
  STUB(CreateKomCk)
  STUB(KomCkDispose)
  STUB(KomCkSetEncode)
  STUB(KomCkEncrypt)
  STUB(KomCkDecrypt)
};

CryptoResult Run(auto& entry, native::CipherStep* obzekt, const Ck& key, std::span<const uint8_t> input,
                 std::span<uint8_t> output, int length) {
  if (!obzekt) return CryptoResult::FAILED;
  int32_t count = length < 0 ? CountOf(input) : length;
  if (count < 0 || std::size_t(count) > input.size() || std::size_t(count) > output.size()) {
    return CryptoResult::INVALID_DATA_LENGTH;
  }
  return entry(obzekt, key.Obzekt(), input.data(), output.data(), count);
}

}

CkEvp::CkEvp() : obzekt_(NativeMethods::CreateKomCk()) {}
void CkEvp::SetEncode(ENCODE encode) { NativeMethods::KomCkSetEncode(obzekt_, encode); }
CryptoResult CkEvp::Encrypt(const Ck& key, std::span<const uint8_t> input, std::span<uint8_t> output,
                            int length) {
  return Run(NativeMethods::KomCkEncrypt, obzekt_, key, input, output, length);
}
CryptoResult CkEvp::Decrypt(const Ck& key, std::span<const uint8_t> input, std::span<uint8_t> output,
                            int length) {
  return Run(NativeMethods::KomCkDecrypt, obzekt_, key, input, output, length);
}
void CkEvp::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::KomCkDispose(obzekt);
}

}
