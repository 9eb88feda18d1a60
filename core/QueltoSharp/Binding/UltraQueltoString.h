#pragma once

#include <algorithm>
#include <functional>
#include <span>
#include <utility>

#include "base/Text.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

// A counted text of the native library, decoded when it is taken over.
class UltraQueltoString {
public:
  using Encoding = std::function<base::Text(std::span<const uint8_t>)>;

  UltraQueltoString(native::UkraineString* ptr, const Encoding& encoding) : obzekt_(ptr) {
    if (ptr && ptr->Content) str_ = encoding({ptr->Content, std::size_t(std::max(ptr->Length, 0))});
  }
  ~UltraQueltoString() { Dispose(); }
  UltraQueltoString(const UltraQueltoString&) = delete;

  const base::Text& String() const { return str_; }
  base::Text ToString() const { return str_.IsNull() ? "(null)" : str_; }
  void Dispose() {
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::Old(obzekt);
  }

  struct NativeMethods {
    STUB_AS(Old, UkraineStringFree)
    STUB_AS(New, UkraineStringNew)
  };

private:
  native::UkraineString* obzekt_;
  base::Text str_;
};

}
