#pragma once

// Turns values into MessagePack, in the one form that the game's servers expect: a record is an array with
// its members in the order of their list, numbers take their shortest form, whatever is absent is nil. The
// member list beside the record (base/Members.h) is all that a record needs for it.

#include <bit>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "base/Dictionary.h"
#include "base/Members.h"
#include "base/Text.h"
#include "base/Time.h"
#include "core/Shared/Ref.h"
#include "core/Shared/WireTypes.h"

namespace VORN {

class Packer {
public:
  Packer() = default;
  Packer(const Packer&) = delete;

  // Numbers, enumerations and plain records.
  template <class T> void Write(const T& value);
  void Write(bool value) { Byte(value ? 0xc3 : 0xc2); }
  void Write(float value) { Big(0xca, std::bit_cast<uint32_t>(value)); }
  void Write(const base::Text& text);
  void Write(const Bytes& bytes);
  void Write(base::DateTime time);
  void Write(const base::DateTimeOffset& time);
  void Write(base::TimeSpan span) { Signed(span.ticks); }
  void Write(Nil) { WriteNil(); }
  template <class T> void Write(const std::optional<T>& value) { value ? Write(*value) : WriteNil(); }
  template <class T> void Write(const base::List<T>& list);
  template <class K, class V, class Hash> void Write(const base::Dictionary<K, V, Hash>& map);
  template <class T> void Write(const Ref<T>& record);

  void WriteNil() { Byte(0xc0); }
  // The values of the array follow.
  void WriteArray(size_t count) { Header(count, 0x90, 0xdc); }
  // What was written since the last call.
  std::string Take();

private:
  template <class T> void WriteRecord(const T& record);
  template <class Base, class... Kinds> void WriteUnion(const Base& record, UnionKinds<Base, Kinds...>);

  void Unsigned(uint64_t value) {
    if (value < 0x80) return Byte(uint8_t(value));
    Sized(0xcc, (value > UINT8_MAX) + (value > UINT16_MAX) + (value > UINT32_MAX), value);
  }
  void Signed(int64_t value) {
    if (value >= 0) return Unsigned(uint64_t(value));
    if (value >= -32) return Byte(uint8_t(value));
    Sized(0xd0, (value < INT8_MIN) + (value < INT16_MIN) + (value < INT32_MIN), uint64_t(value));
  }
  // A number in 1, 2, 4 or 8 bytes, behind the code that belongs to that power of two. All eight are written
  // and the rest is left to be overwritten, for a processor guesses badly how long the next number is.
  void Sized(int code, int power, uint64_t value) {
    char* at = Room(9);
    *at = char(code + power);
    value = Swap(value << (64 - (8 << power)));
    std::memcpy(at + 1, &value, sizeof value);
    at_ = at + 1 + (size_t(1) << power);
  }
  // The head of an array or a map: the count in the code itself up to 15, else behind it.
  void Header(size_t count, uint8_t smallCode, uint8_t code16);

  void Byte(uint8_t value) { *Room(1) = char(value), ++at_; }
  // A code with a number behind it, highest byte first.
  template <class Number> void Big(uint8_t code, Number value) {
    char* at = Room(1 + sizeof(Number));
    *at = char(code);
    if constexpr (sizeof(Number) > 1) value = Swap(value);
    std::memcpy(at + 1, &value, sizeof(Number));
    at_ = at + 1 + sizeof(Number);
  }
  static uint16_t Swap(uint16_t value) { return __builtin_bswap16(value); }
  static uint32_t Swap(uint32_t value) { return __builtin_bswap32(value); }
  static uint64_t Swap(uint64_t value) { return __builtin_bswap64(value); }
  void Append(std::string_view bytes) {
    std::memcpy(Room(bytes.size()), bytes.data(), bytes.size());
    at_ += bytes.size();
  }
  // A place to write so many bytes.
  char* Room(size_t count) {
    if (size_t(end_ - at_) < count) Grow(count);
    return at_;
  }
  void Grow(size_t count);

  // Longer than what is written, so that most writes only copy.
  std::string bytes_;
  char* at_ = nullptr;
  char* end_ = nullptr;
};

template <class T> void Packer::Write(const T& value) {
  if constexpr (std::is_enum_v<T>) {
    static_assert(sizeof(T) == sizeof(int32_t), "Enumerations travel as 32-bit integers");
    Signed(int32_t(value));
  } else if constexpr (std::is_integral_v<T>) {
    if constexpr (std::is_signed_v<T>) {
      Signed(value);
    } else {
      Unsigned(value);
    }
  } else {
    WriteRecord(value);
  }
}

template <class T> void Packer::Write(const base::List<T>& list) {
  if (list.IsNull()) return WriteNil();
  WriteArray(list.size());
  for (const T& item : list) Write(item);
}

template <class K, class V, class Hash> void Packer::Write(const base::Dictionary<K, V, Hash>& map) {
  if (map.IsNull()) return WriteNil();
  Header(map.size(), 0x80, 0xde);
  for (auto& [key, value] : map) Write(key), Write(value);
}

template <class T> void Packer::Write(const Ref<T>& record) {
  if (!record) return WriteNil();
  if constexpr (IsUnion<T>) {
    WriteUnion(*record, typename T::Union{});
  } else {
    WriteRecord(*record);
  }
}

template <class T> void Packer::WriteRecord(const T& record) {
  static_assert(base::HasMembers<T>, "A record needs its list of members");
  WriteArray(size_t(base::MemberCount<T>()));
  base::ForEachMember<T>([&](auto member) {
    if constexpr (std::same_as<decltype(member), base::Hole>) {
      WriteNil();
    } else {
      Write(member.of(record));
    }
  });
}

template <class Base, class... Kinds>
void Packer::WriteUnion(const Base& record, UnionKinds<Base, Kinds...>) {
  uint32_t key = 0;
  auto writeAs = [&]<class Kind>(std::type_identity<Kind>) {
    if (typeid(record) != typeid(Kind)) return ++key, false;
    WriteArray(2);
    // The one number that never takes its shortest form.
    Big(0xd2, key);
    WriteRecord(static_cast<const Kind&>(record));
    return true;
  };
  if (!(writeAs(std::type_identity<Kinds>{}) || ...)) WriteNil();
}

}
