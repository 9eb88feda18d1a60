#include "core/QueltoSharp/Ck.h"

#include <limits>
#include <stdexcept>
#include <utility>

#include "core/QueltoSharp/Results.h"

namespace QueltoSharp {
namespace {

struct NativeMethods {
  STUB(CkNew)
  STUB(CkWrapExtender)
  STUB(CkDispose)
  STUB(CkSetKey)
  STUB(CkSetVector)
  STUB(QltCalcKusowarosu)
  STUB(CkCreateExtender)
  STUB(CkCreatePlatformExtender)
  STUB(CkDisposeExtender)
  STUB(CreateKomCk)
  STUB(KomCkDispose)
  STUB(KomCkSetEncode)
  STUB(KomCkEncrypt)
  STUB(KomCkDecrypt)
};

// More than the library can count is refused there as a negative length.
int32_t Length(std::size_t size) { return size > INT32_MAX ? -1 : int32_t(size); }

CryptoResult Run(auto& entry, native::CipherStep* obzekt, const Ck& key, std::span<const uint8_t> input,
                 std::span<uint8_t> output, int length) {
  if (!obzekt) return CryptoResult::FAILED;
  int32_t count = length < 0 ? Length(input.size()) : length;
  if (count < 0 || std::size_t(count) > input.size() || std::size_t(count) > output.size()) {
    return CryptoResult::INVALID_DATA_LENGTH;
  }
  return entry(obzekt, key.Obzekt(), input.data(), output.data(), count);
}

}

CkExtender::CkExtender(CkExtenderEncode encode, bool platform)
    : obzekt_(platform ? NativeMethods::CkCreatePlatformExtender(encode)
                       : NativeMethods::CkCreateExtender(encode)) {}
void CkExtender::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::CkDisposeExtender(obzekt);
}

Ck::Ck() : obzekt_(NativeMethods::CkNew()) {}
Ck::Ck(Bytes key) : Ck() { Require(Expand(key)); }
Ck::Ck(Bytes key, Bytes vector) : Ck(key) { Require(SetVector(vector)); }
Ck::Ck(const CkExtender& extender) : obzekt_(NativeMethods::CkWrapExtender(extender.Obzekt())) {}
Ck::Ck(const CkExtender& extender, Bytes key) : Ck(extender) { Require(Expand(key)); }
Ck::Ck(const CkExtender& extender, Bytes key, Bytes vector) : Ck(extender, key) {
  Require(SetVector(vector));
}

void Ck::Require(CryptoResult result) {
  if (!native::Failed(result)) return;
  Dispose();
  throw std::runtime_error(FlagsText(result));
}

CryptoResult Ck::Expand(Bytes key) {
  return NativeMethods::CkSetKey(obzekt_, key.data(), Length(key.size()));
}
CryptoResult Ck::SetVector(Bytes vector) {
  return NativeMethods::CkSetVector(obzekt_, vector.data(), Length(vector.size()));
}
void Ck::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::CkDispose(obzekt);
}

CryptoResult Ck::CalcKusowarosu(Bytes input, std::span<uint8_t> output) {
  return NativeMethods::QltCalcKusowarosu(input.data(), Length(input.size()), output.data(),
                                          Length(output.size()));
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
