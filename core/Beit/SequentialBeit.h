#pragma once

// Plain values back to back, without tags, names or sizes: the fixed headers in front of records. Whoever
// reads has to know what comes next. The values have the same forms as in records; texts and enumerations
// have none here.

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "base/Members.h"
#include "core/Beit/Bytes.h"
#include "core/Beit/WeakEnumerator.h"

namespace BeitLeader {

template <class T>
concept SequentialValue = RawValue<T> || TimeValue<T>;
template <class T>
concept SequentialBytes = std::convertible_to<const T&, std::span<const uint8_t>>;

// Everything that writes returns the number of bytes written.
class SequentialBeitWriter {
public:
  explicit SequentialBeitWriter(int32_t size = 1024) { もっこす::ResizeBuffer(buffer_, size); }

  int32_t Offset() const { return length_; }
  int32_t Length() const { return length_; }
  // With the room behind the content.
  const ByteArray& Buffer() const { return buffer_; }
  std::span<const uint8_t> Content() const { return {buffer_.data(), size_t(length_)}; }

  int32_t WriteBoolean(bool value) { return Write(value); }
  int32_t WriteByte(uint8_t value) { return Write(value); }
  int32_t WriteSByte(int8_t value) { return Write(value); }
  int32_t WriteInt16(int16_t value) { return Write(value); }
  int32_t WriteUInt16(uint16_t value) { return Write(value); }
  int32_t WriteInt32(int32_t value) { return Write(value); }
  int32_t WriteUInt32(uint32_t value) { return Write(value); }
  int32_t WriteInt64(int64_t value) { return Write(value); }
  int32_t WriteUInt64(uint64_t value) { return Write(value); }
  int32_t WriteChar(char16_t value) { return Write(value); }
  int32_t WriteFloat(float value) { return Write(value); }
  int32_t WriteDouble(double value) { return Write(value); }
  int32_t WriteDecimal(const Decimal& value) { return Write(value); }
  int32_t WriteGuid(const Guid& value) { return Write(value); }
  int32_t WriteTimeSpan(base::TimeSpan value) { return Write(value); }
  int32_t WriteDateTime(base::DateTime value) { return Write(value); }
  int32_t WriteByteArray(std::span<const uint8_t> bytes) {
    return Advance(もっこす::WriteByteArray(buffer_, length_, bytes));
  }

  // A value of any of these types.
  template <class T> int32_t Write(const T& value) {
    if constexpr (SequentialBytes<T>) {
      return WriteByteArray(value);
    } else {
      static_assert(SequentialValue<T>, "なにそれこわい: only plain values can stand without a description");
      return Advance(もっこす::Write(buffer_, length_, value));
    }
  }
  // All values of a sequence, without a count.
  template <class S> int32_t WriteArray(const S& values) {
    int32_t size = 0;
    for (auto& value : values) size += Write(value);
    return size;
  }
  // Values of different types.
  template <class... T> int32_t WriteWeakArray(const T&... values) {
    int32_t size = 0;
    ((size += Write(values)), ...); // a sum would leave their order to the compiler
    return size;
  }
  // The members that T itself lists, properties first.
  template <base::HasMembers T> int32_t WriteStructure(const T& value) {
    int32_t size = 0;
    base::ForEachOwnMember<T>([&](auto member) {
      if constexpr (!std::is_same_v<decltype(member), base::Hole>) size += Write(member.of(value));
    });
    return size;
  }

private:
  int32_t Advance(int32_t size) { return length_ += size, size; }

  ByteArray buffer_;
  int32_t length_ = 0;
};

// Reads at the position and moves behind what it read. Past the end of the bytes it throws and stays where it
// was.
class SequentialBeitReader {
public:
  SequentialBeitReader(std::span<const uint8_t> bytes, int32_t offset) : offset(offset), bytes_(bytes) {}

  int32_t offset;

  bool ReadBoolean() { return Read<bool>(); }
  uint8_t ReadByte() { return Read<uint8_t>(); }
  int8_t ReadSByte() { return Read<int8_t>(); }
  int16_t ReadInt16() { return Read<int16_t>(); }
  uint16_t ReadUInt16() { return Read<uint16_t>(); }
  int32_t ReadInt32() { return Read<int32_t>(); }
  uint32_t ReadUInt32() { return Read<uint32_t>(); }
  int64_t ReadInt64() { return Read<int64_t>(); }
  uint64_t ReadUInt64() { return Read<uint64_t>(); }
  char16_t ReadChar() { return Read<char16_t>(); }
  float ReadFloat() { return Read<float>(); }
  double ReadDouble() { return Read<double>(); }
  Decimal ReadDecimal() { return Read<Decimal>(); }
  Guid ReadGuid() { return Read<Guid>(); }
  base::TimeSpan ReadTimeSpan() { return Read<base::TimeSpan>(); }
  base::DateTime ReadDateTime() { return Read<base::DateTime>(); }
  std::vector<uint8_t> ReadByteArray(int32_t count) {
    auto* first = Need(count);
    offset += count;
    return {first, first + count};
  }

  template <SequentialValue T> T Read() {
    T value = もっこす::Read<T>(Need(StoredSize<T>));
    offset += StoredSize<T>;
    return value;
  }
  // Reads each value when the loop gets there. It can't be reset.
  template <SequentialValue T> WeakEnumerator<T> ReadArray(int32_t count) {
    return WeakEnumerator<T>([this, count]() mutable -> std::optional<T> {
      if (count-- <= 0) return std::nullopt;
      return Read<T>();
    });
  }

private:
  const uint8_t* Need(int32_t count) const {
    if (offset < 0 || count < 0 || int64_t(offset) + count > int64_t(bytes_.size())) {
      throw BeitError("バイトが足りない");
    }
    return bytes_.data() + offset;
  }

  std::span<const uint8_t> bytes_;
};

}
