#pragma once

// A byte array that grows under whoever writes into it: the array's size is the room, the content ends where
// its owner says. Records, the headerless writer and the HTTP body share the one rule of growth, and the
// forms of plain values.

#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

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

// "The stubborn one": makes room for whatever comes.
class もっこす {
public:
  // Makes room for `appendLength` bytes at `offset`. Records count in 32 bits, so what would pass 2 GiB is
  // refused.
  static void EnsureCapacity(std::vector<uint8_t>& bytes, int64_t offset, int64_t appendLength) {
    if (offset + appendLength > int64_t(bytes.size())) Grow(bytes, offset + appendLength);
  }
  static void ResizeBuffer(std::vector<uint8_t>& bytes, int64_t newSize);

  // Each puts one value at `offset` and returns the number of its bytes.
  template <RawValue T> static int32_t Write(std::vector<uint8_t>& bytes, int32_t offset, T value) {
    EnsureCapacity(bytes, offset, sizeof value);
    std::memcpy(bytes.data() + offset, &value, sizeof value);
    return sizeof value;
  }
  static int32_t Write(std::vector<uint8_t>& bytes, int32_t offset, base::TimeSpan value);
  static int32_t Write(std::vector<uint8_t>& bytes, int32_t offset, base::DateTime value);
  static int32_t WriteByteArray(std::vector<uint8_t>& bytes, int32_t offset, std::span<const uint8_t> value) {
    EnsureCapacity(bytes, offset, int64_t(value.size()));
    if (!value.empty()) std::memcpy(bytes.data() + offset, value.data(), value.size());
    return int32_t(value.size());
  }
  // Without a length in front.
  static int32_t WriteString(std::vector<uint8_t>& bytes, int32_t offset, std::string_view value) {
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
  static std::string ReadString(std::span<const uint8_t> bytes);

private:
  static void Grow(std::vector<uint8_t>& bytes, int64_t needed);
  static base::TimeSpan ReadTimeSpan(const uint8_t* bytes);
  static base::DateTime ReadDateTime(const uint8_t* bytes);
};

}
