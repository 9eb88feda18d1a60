#pragma once

// Reads what Packer writes, and what a newer or older peer writes: unknown members at a record's end are
// skipped, those that a shorter record lacks are zero or absent, whatever the record's own defaults say.
// Numbers are taken in any form that fits. Everything else throws PackError, and no half-read value gets out.
// The bytes may come from anybody, so no count in them is believed and no nesting in them costs stack.

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "base/Dictionary.h"
#include "base/Members.h"
#include "base/Text.h"
#include "base/Time.h"
#include "core/Shared/Ref.h"
#include "core/Shared/WireTypes.h"

namespace VORN {

class PackError : public std::runtime_error {
public:
  using std::runtime_error::runtime_error;
};

class Unpacker {
public:
  // The bytes must outlive the unpacker.
  explicit Unpacker(std::string_view bytes) : at_(bytes.data()), end_(bytes.data() + bytes.size()) {}

  template <class T> T Read() {
    T value{};
    Read(value);
    return value;
  }
  // Numbers, enumerations and plain records.
  template <class T> void Read(T& value);
  void Read(bool& value);
  void Read(float& value);
  void Read(base::Text& text);
  void Read(Bytes& bytes);
  void Read(base::DateTime& time);
  void Read(base::DateTimeOffset& time);
  void Read(base::TimeSpan& span) { span.ticks = Integer<int64_t>(); }
  void Read(Nil&);
  template <class T> void Read(std::optional<T>& value) { ReadNil() ? value.reset() : Read(value.emplace()); }
  template <class T> void Read(base::List<T>& list);
  template <class K, class V, class Hash> void Read(base::Dictionary<K, V, Hash>& map);
  template <class T> void Read(Ref<T>& record);

  // Takes a nil, if one comes next.
  bool ReadNil();
  // The count of values that follow.
  uint32_t ReadArray();
  // Passes over one value with all that it holds.
  void Skip();
  // What has not been read yet.
  std::string_view Rest() const { return {at_, size_t(end_ - at_)}; }

private:
  template <class T> void ReadRecord(T& record);
  template <class Base, class... Kinds> Ref<Base> ReadUnion(UnionKinds<Base, Kinds...>);
  template <class T> T Integer();
  // Memory is set aside for that many items at most before they have been seen.
  static constexpr uint32_t TrustedCount = 1024;

  uint8_t Byte() {
    if (at_ == end_) ThrowEnd();
    return uint8_t(*at_++);
  }
  // A number of that size, highest byte first.
  template <class Number> Number Big() {
    Number value;
    std::memcpy(&value, Take(sizeof(Number)).data(), sizeof(Number));
    if constexpr (sizeof(Number) == 2) value = Number(__builtin_bswap16(uint16_t(value)));
    if constexpr (sizeof(Number) == 4) value = Number(__builtin_bswap32(uint32_t(value)));
    if constexpr (sizeof(Number) == 8) value = Number(__builtin_bswap64(uint64_t(value)));
    return value;
  }
  std::string_view Take(size_t size) {
    if (size_t(end_ - at_) < size) ThrowEnd();
    return {std::exchange(at_, at_ + size), size};
  }
  // Every value has at least one byte, so a higher count is a lie.
  uint32_t Count(uint32_t count) {
    if (size_t(end_ - at_) < count) ThrowEnd();
    return count;
  }
  uint32_t ReadMap();
  // The size of a timestamp's data.
  uint32_t ReadTimestampHead();

  [[noreturn]] static void ThrowEnd();
  [[noreturn]] static void ThrowRange();
  [[noreturn]] static void ThrowCode(uint8_t code);
  [[noreturn]] static void ThrowUnion(std::string_view base);

  const char* at_;
  const char* end_;
};

template <class T> T Unpacker::Integer() {
  auto fit = [](auto value) {
    if (!std::in_range<T>(value)) ThrowRange();
    return T(value);
  };
  uint8_t code = Byte();
  if (code < 0x80) return T(code);
  if (code >= 0xe0) return fit(int8_t(code));
  switch (code) {
  case 0xcc: return fit(Big<uint8_t>());
  case 0xcd: return fit(Big<uint16_t>());
  case 0xce: return fit(Big<uint32_t>());
  case 0xcf: return fit(Big<uint64_t>());
  case 0xd0: return fit(Big<int8_t>());
  case 0xd1: return fit(Big<int16_t>());
  case 0xd2: return fit(Big<int32_t>());
  case 0xd3: return fit(Big<int64_t>());
  default: ThrowCode(code);
  }
}

template <class T> void Unpacker::Read(T& value) {
  if constexpr (std::is_enum_v<T>) {
    // A newer server may know more members; the number is kept.
    value = T(Integer<int32_t>());
  } else if constexpr (std::is_integral_v<T>) {
    value = Integer<T>();
  } else {
    ReadRecord(value);
  }
}

template <class T> void Unpacker::Read(base::List<T>& list) {
  if (ReadNil()) return void(list = nullptr);
  uint32_t count = ReadArray();
  list = base::List<T>::Empty(std::min(count, TrustedCount));
  for (uint32_t i = 0; i < count; ++i) Read(list.emplace_back());
}

template <class K, class V, class Hash> void Unpacker::Read(base::Dictionary<K, V, Hash>& map) {
  if (ReadNil()) return void(map = nullptr);
  map = base::Dictionary<K, V, Hash>::Empty();
  for (uint32_t left = ReadMap(); left; --left) {
    K key = Read<K>();
    Read(map[key]);
  }
}

template <class T> void Unpacker::Read(Ref<T>& record) {
  if (ReadNil()) return void(record = nullptr);
  if constexpr (IsUnion<T>) {
    record = ReadUnion(typename T::Union{});
  } else {
    auto read = std::make_shared<T>();
    ReadRecord(*read);
    record = std::move(read);
  }
}

template <class T> void Unpacker::ReadRecord(T& record) {
  static_assert(base::HasMembers<T>, "A record needs its list of members");
  uint32_t count = ReadArray();
  uint32_t key = 0;
  base::ForEachMember<T>([&](auto member) {
    if constexpr (std::same_as<decltype(member), base::Hole>) {
      if (key < count) Skip();
    } else if (key < count) {
      Read(member.of(record));
    } else {
      member.of(record) = {};
    }
    ++key;
  });
  for (; key < count; ++key) Skip();
}

template <class Base, class... Kinds> Ref<Base> Unpacker::ReadUnion(UnionKinds<Base, Kinds...>) {
  if (ReadArray() != 2) ThrowUnion(Base::UnionName);
  auto key = Integer<int32_t>();
  Ref<Base> record;
  int32_t kindKey = 0;
  auto readAs = [&]<class Kind>(std::type_identity<Kind>) {
    if (kindKey++ != key) return false;
    record = Read<Ref<Kind>>();
    return true;
  };
  if (!(readAs(std::type_identity<Kinds>{}) || ...)) Skip();
  return record;
}

}
