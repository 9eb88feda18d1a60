#pragma once

// Text as it crosses over to the native library and back. Absent in gives absent out.

#include <algorithm>
#include <ranges>

#include "base/Text.h"
#include "native/api/Objects.h"

namespace QueltoSharp {

struct StringExtrnsion {
  using Bytes = base::List<uint8_t>;

  // UTF-8, without and with the terminating zero.
  static Bytes UTF8Bbytes(const base::Text& text);
  static Bytes UTF8Beits(const base::Text& text);
  // UTF-32, little-endian, without and with the terminating zero character.
  static Bytes UTF32Bytes(const base::Text& text);
  static Bytes UTF32Beits(const base::Text& text);
  // A text of the library: up to its first zero.
  static base::Text PtrToString(const char* text) { return text; }
};

struct IntExtension {
  // n, n+1, … m−1, one at a time.
  static auto Range(int n, int m) { return std::views::iota(n, std::max(n, m)); }
};

}
