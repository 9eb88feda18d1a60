#include "core/QueltoSharp/Archives/WaveFormTagReader.h"

#include <algorithm>

#include "base/Utf.h"
#include "core/QueltoSharp/Archives/WaveFormException.h"

namespace QueltoSharp {

base::List<uint8_t> WaveFormTagReader::GetContent(int32_t index) const {
  const uint8_t* content = NativeMethods::QltWaveFormReaderId3GetContent(obzekt_, index);
  if (!content) return nullptr;
  int32_t skip = GetPrefix(index) == 'A' ? 0 : 1;
  return {content + skip, content + std::max(GetFrameSize(index), skip)};
}

base::Text WaveFormTagReader::GetContentAsString(int32_t index) const {
  auto content = GetContent(index);
  if (content.IsNull()) return nullptr;
  return base::ValidUtf8({reinterpret_cast<const char*>(content.data()), content.size()});
}

uint32_t WaveFormTagReader::CreateId3Name(const base::Text& name) {
  if (base::Utf16Length(name) != 4) throw WaveFormException("nameは4文字でなければならぬ");
  auto letter = [&](std::size_t i) { return uint8_t(name[i]); };
  return NativeMethods::QltWaveFormCreateId3FrameId(letter(0), letter(1), letter(2), letter(3));
}

}
