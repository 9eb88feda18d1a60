#include "core/QueltoSharp/Ciphers/Ck.h"

#include <stdexcept>
#include <utility>

#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Results.h"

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
};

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

CryptoResult Ck::Expand(Bytes key) { return NativeMethods::CkSetKey(obzekt_, key.data(), CountOf(key)); }
CryptoResult Ck::SetVector(Bytes vector) {
  return NativeMethods::CkSetVector(obzekt_, vector.data(), CountOf(vector));
}
void Ck::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::CkDispose(obzekt);
}

CryptoResult Ck::CalcKusowarosu(Bytes input, std::span<uint8_t> output) {
  return NativeMethods::QltCalcKusowarosu(input.data(), CountOf(input), output.data(), CountOf(output));
}

}
