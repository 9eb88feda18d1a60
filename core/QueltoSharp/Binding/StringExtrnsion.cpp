#include "core/QueltoSharp/Binding/StringExtrnsion.h"

#include "base/Utf.h"

namespace QueltoSharp {
namespace {

StringExtrnsion::Bytes With(StringExtrnsion::Bytes bytes, std::size_t zeros) {
  if (!bytes.IsNull()) bytes.resize(bytes.size() + zeros);
  return bytes;
}

}

StringExtrnsion::Bytes StringExtrnsion::UTF8Bbytes(const base::Text& text) {
  return text.IsNull() ? Bytes() : Bytes(text.begin(), text.end());
}
StringExtrnsion::Bytes StringExtrnsion::UTF8Beits(const base::Text& text) {
  return With(UTF8Bbytes(text), 1);
}

StringExtrnsion::Bytes StringExtrnsion::UTF32Bytes(const base::Text& text) {
  if (text.IsNull()) return {};
  auto bytes = Bytes::Empty();
  for (char32_t character : base::ToUtf32(text)) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(uint8_t(character >> shift));
  }
  return bytes;
}
StringExtrnsion::Bytes StringExtrnsion::UTF32Beits(const base::Text& text) {
  return With(UTF32Bytes(text), 4);
}

}
