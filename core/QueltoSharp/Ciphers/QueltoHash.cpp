#include "core/QueltoSharp/Ciphers/QueltoHash.h"

#include <algorithm>
#include <utility>

#include "core/QueltoSharp/Library.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

namespace QueltoSharp {
namespace {

struct NativeMethods {
  STUB(QltStreamingHash_Create)
  STUB(QltStreamingHash_Dispose)
  STUB(QltStreamingHash_Reset)
  STUB(QltStreamingHash_ResetImm)
  STUB(QltStreamingHash_Digest)
  STUB(QltStreamingHash_Update)
  STUB(QltStreamingHash_UpdateStream)
};

void Require(native::QLT_RESULT result) {
  if (native::Failed(result)) throw QueltoTowerMansionException("Update失敗");
}

}

QueltoHash::QueltoHash(uint32_t seed) : obzekt_(NativeMethods::QltStreamingHash_Create(0, seed)) {}
uint32_t QueltoHash::Digest() const { return NativeMethods::QltStreamingHash_Digest(obzekt_); }
void QueltoHash::Reset() { NativeMethods::QltStreamingHash_ResetImm(obzekt_); }
void QueltoHash::Reset(uint32_t seed) { NativeMethods::QltStreamingHash_Reset(obzekt_, seed); }

void QueltoHash::Update(std::span<const uint8_t> datum) {
  do {
    auto step = datum.first(std::min<std::size_t>(datum.size(), 1 << 30));
    Require(NativeMethods::QltStreamingHash_Update(obzekt_, step.data(), int32_t(step.size())));
    datum = datum.subspan(step.size());
  } while (!datum.empty());
}
void QueltoHash::UpdateImmediate(const IObzektableStream& stream) {
  Require(NativeMethods::QltStreamingHash_UpdateStream(obzekt_, stream.Obzekt()));
}
void QueltoHash::Update(base::Stream& stream) {
  HyperQueltoStream adapter(stream);
  auto result = NativeMethods::QltStreamingHash_UpdateStream(obzekt_, adapter.Obzekt());
  adapter.Dispose();
  Require(result);
}
void QueltoHash::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltStreamingHash_Dispose(obzekt);
}

}
