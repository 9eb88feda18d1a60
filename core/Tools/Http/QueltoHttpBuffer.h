#pragma once

// Collects bytes whose number nobody knows beforehand.

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "base/Text.h"
#include "base/Utf.h"

namespace ツール {

// Room for `appendLength` bytes at `offset`: small arrays begin with 256, larger ones double. What would pass
// 2 GiB throws std::length_error.
inline void EnsureCapacity(base::List<uint8_t>& bytes, int64_t offset, int64_t appendLength) {
  constexpr int64_t Most = std::numeric_limits<int32_t>::max();
  int64_t needed = offset + appendLength, size = int64_t(bytes.size());
  if (needed > Most) throw std::length_error("An array holds 2 GiB at most");
  if (bytes.IsNull()) {
    bytes.resize(std::size_t(needed));
  } else if (needed > size) {
    bytes.resize(std::size_t(needed < 256 ? 256 : std::max(needed, std::min(size * 2, Most))));
  }
}

class QueltoHttpBuffer {
public:
  using Bytes = base::List<uint8_t>;

  int32_t Size() const { return currentPos_; }
  // The storage itself, of which the first Size bytes count; absent before the first append.
  const Bytes& Data() const { return buffer_; }
  std::span<const uint8_t> View() const { return std::span(buffer_).first(std::size_t(currentPos_)); }
  // The storage stays for the next use.
  void Clear() { currentPos_ = 0; }

  void Append(std::string_view text) {
    Append(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
  }
  // What would pass 2 GiB throws before anything is written.
  int32_t Append(std::span<const uint8_t> value) {
    EnsureCapacity(buffer_, currentPos_, int64_t(value.size()));
    if (!value.empty()) std::memcpy(buffer_.data() + currentPos_, value.data(), value.size());
    currentPos_ += int32_t(value.size());
    return int32_t(value.size());
  }

  // As UTF-8; broken sequences become replacement characters.
  std::string ToString() const {
    return base::ValidUtf8({reinterpret_cast<const char*>(buffer_.data()), std::size_t(currentPos_)});
  }
  void Dispose() { buffer_ = nullptr, currentPos_ = 0; }

private:
  Bytes buffer_;
  int32_t currentPos_ = 0;
};

// The same under its other name.
using UnkoBuffer = QueltoHttpBuffer;

}
