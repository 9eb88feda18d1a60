#include "core/QueltoSharp/Archives/WaveFormString.h"

#include <stdexcept>

#include "base/Format.h"
#include "base/Utf.h"
#include "core/QueltoSharp/Binding/StringExtrnsion.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {
namespace {

struct NativeMethods {
  STUB(QltWaveFormCalcStringHash)
};

}

uint64_t WaveFormHash::CalcStringHash(std::span<const uint8_t> beit, std::span<const uint8_t> beit2,
                                      int length) {
  if (beit.size() != beit2.size()) {
    throw std::runtime_error(base::Format("引数の長さが違う {0} vs {1}", beit.size(), beit2.size()));
  }
  auto count = length < 0 ? beit.size() : std::size_t(length);
  if (count > beit.size()) throw std::out_of_range("length");
  return NativeMethods::QltWaveFormCalcStringHash(beit.data(), beit2.data(), uint32_t(count));
}

WaveFormString::WaveFormString(base::Text name) : String(std::move(name)) {
  auto lower = StringExtrnsion::UTF8Bbytes(base::ToLower(String));
  auto upper = StringExtrnsion::UTF8Bbytes(base::ToUpper(String));
  Hash = WaveFormHash::CalcStringHash(lower, upper, int(lower.size()));
}

}
