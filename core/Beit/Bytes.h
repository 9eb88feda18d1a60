#pragma once

// A byte array that grows under whoever writes into it: the array's size is the room, the content ends where
// its owner says. Records and the headerless writer share the one rule of growth and the forms of plain
// values.

#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

#include "base/Text.h"
#include "base/Time.h"
#include "core/Beit/BeitFormat.h"
#include "core/Beit/Values.h"

namespace BeitLeader {

// A value that is stored as it lies in memory. Times are plain too, but have a form of their own.
template <class T>
concept RawValue = std::is_arithmetic_v<T> || std::is_same_v<T, Decimal> || std::is_same_v<T, Guid>;
template <class T>
concept TimeValue = std::is_same_v<T, base::TimeSpan> || std::is_same_v<T, base::DateTime>;
template <class T> inline constexpr int32_t StoredSize = TimeValue<T> ? 12 : int32_t(sizeof(T));

// Grows without touching the new room, whose bytes are undefined, and without a copy where the system can
// help it: most of what writing costs is memory.
class ByteArray {
public:
  explicit ByteArray(size_t size = 0) { Resize(size); }
  ByteArray(ByteArray&& other) noexcept
      : data_(std::move(other.data_)), size_(std::exchange(other.size_, 0)) {}
  ByteArray(const ByteArray& other) : ByteArray(other.size_) {
    if (size_ > 0) std::memcpy(data(), other.data(), size_);
  }
  ByteArray& operator=(ByteArray other) {
    std::swap(data_, other.data_), std::swap(size_, other.size_);
    return *this;
  }

  uint8_t* data() { return data_.get(); }
  const uint8_t* data() const { return data_.get(); }
  size_t size() const { return size_; }
  // Keeps what fits.
  void Resize(size_t size);

private:
  struct Free {
    void operator()(uint8_t* data) const { std::free(data); }
  };
  std::unique_ptr<uint8_t[], Free> data_;
  size_t size_ = 0;
};

// "The stubborn one": makes room for whatever comes.
class もっこす {
public:
  // Makes room for `appendLength` bytes at `offset`. Records count in 32 bits, so what would pass 2 GiB is
  // refused.
  static void EnsureCapacity(ByteArray& bytes, int64_t offset, int64_t appendLength) {
    if (offset + appendLength > int64_t(bytes.size())) Grow(bytes, offset + appendLength);
  }
  static void ResizeBuffer(ByteArray& bytes, int64_t newSize);

  // Each puts one value at `offset` and returns the number of its bytes.
  template <RawValue T> static int32_t Write(ByteArray& bytes, int32_t offset, T value) {
    EnsureCapacity(bytes, offset, sizeof value);
    std::memcpy(bytes.data() + offset, &value, sizeof value);
    return sizeof value;
  }
  static int32_t Write(ByteArray& bytes, int32_t offset, base::TimeSpan value);
  static int32_t Write(ByteArray& bytes, int32_t offset, base::DateTime value);
  static int32_t WriteByteArray(ByteArray& bytes, int32_t offset, std::span<const uint8_t> value) {
    EnsureCapacity(bytes, offset, int64_t(value.size()));
    if (!value.empty()) std::memcpy(bytes.data() + offset, value.data(), value.size());
    return int32_t(value.size());
  }
  // Without a length in front.
  static int32_t WriteString(ByteArray& bytes, int32_t offset, std::string_view value) {
    return WriteByteArray(bytes, offset, {reinterpret_cast<const uint8_t*>(value.data()), value.size()});
  }

  // Each reads the value that begins at `bytes`; the caller has made sure that all of it is there.
  template <class T> static T Read(const uint8_t* bytes) {
    if constexpr (std::is_same_v<T, bool>) {
      return *bytes != 0;
    } else if constexpr (std::is_same_v<T, base::TimeSpan>) {
      return ReadTimeSpan(bytes);
    } else if constexpr (std::is_same_v<T, base::DateTime>) {
      return ReadDateTime(bytes);
    } else {
      static_assert(RawValue<T> || std::is_enum_v<T>);
      T value;
      std::memcpy(&value, bytes, sizeof value);
      return value;
    }
  }
  // Broken UTF-8 becomes replacement characters.
  static base::Text ReadString(std::span<const uint8_t> bytes);

private:
  static void Grow(ByteArray& bytes, int64_t needed);
  static base::TimeSpan ReadTimeSpan(const uint8_t* bytes);
  static base::DateTime ReadDateTime(const uint8_t* bytes);
};

}
