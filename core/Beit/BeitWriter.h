#pragma once

// Writes records one after the other into one growing array. Sizes are put in once they are known, so
// everything is written in a single pass, nested objects included:
//
//   BeitWriter writer;
//   writer.Write(saveData);
//   writer.Flush();
//   store(writer.Content());
//
// The type decides the kind of record (see Beitable.h). A flushed writer takes nothing more until it is
// cleared; one whose write has thrown holds half a record and is thrown away.

#include <algorithm>
#include <cstdint>
#include <span>
#include <string_view>

#include "core/Beit/BeitFormat.h"
#include "core/Beit/Beitable.h"
#include "core/Beit/Bytes.h"

namespace BeitLeader {

// Values whose size is known before they are written.
template <class T>
concept Sized = RawValue<T> || std::is_enum_v<T> || Characters<T>;

class BeitWriter {
public:
  // One value or collection as a record of its own. All of these return the data size of the body.
  template <class T> int32_t Write(const T& value) { return Record({}, FieldFlags::Default, value); }
  template <class T> int32_t WriteNamed(std::string_view name, const T& value) {
    return Record({Tag::NAMED, name}, FieldFlags::Default, value);
  }
  template <class T> int32_t WriteIndexed(int32_t index, const T& value) {
    return Record({Tag::INDEXED, {}, index}, FieldFlags::Default, value);
  }
  // A member of an object: a field or a property.
  template <class T> int32_t WriteField(std::string_view name, FieldFlags flags, const T& value) {
    return Record({Tag::NAMED, name}, flags, value);
  }

  // Any sequence, as the kind of record that the name says.
  template <class S> int32_t WriteArray(const S& values) {
    return Items(Tag::ARRAY, {}, FieldFlags::Default, values);
  }
  template <class S> int32_t WriteArrayNamed(std::string_view name, const S& values) {
    return Items(Tag::ARRAY, {Tag::NAMED, name}, FieldFlags::Default, values);
  }
  template <class S> int32_t WriteArrayIndexed(int32_t index, const S& values) {
    return Items(Tag::ARRAY, {Tag::INDEXED, {}, index}, FieldFlags::Default, values);
  }
  template <class S> int32_t WritList(const S& values) {
    return Items(Tag::LIST, {}, FieldFlags::Default, values);
  }
  template <class D> int32_t WriteDictionary(const D& map) { return Pairs({}, FieldFlags::Default, map); }
  template <class D> int32_t WriteDictionaryNamed(std::string_view name, const D& map) {
    return Pairs({Tag::NAMED, name}, FieldFlags::Default, map);
  }
  template <class D> int32_t WriteDictionaryIndexed(int32_t index, const D& map) {
    return Pairs({Tag::INDEXED, {}, index}, FieldFlags::Default, map);
  }

  // The content of another writer, which must be flushed, as records within a record.
  int32_t WriteStructure(const BeitWriter& content) { return Structure({}, content); }
  int32_t WriteStructureNamed(std::string_view name, const BeitWriter& content) {
    return Structure({Tag::NAMED, name}, content);
  }
  int32_t WriteStructureIndexed(int32_t index, const BeitWriter& content) {
    return Structure({Tag::INDEXED, {}, index}, content);
  }

  // Appends the end tag, once. `trim` cuts the storage down to the content.
  void Flush(bool trim = false);
  // Empty and open again; the storage stays.
  void Clear() { offset_ = 0, flushed_ = false; }

  bool Flushed() const { return flushed_; }
  int32_t Length() const { return offset_; }
  // The storage, of which the first Length() bytes are content.
  const ByteArray& Buffer() const { return buffer_; }
  std::span<const uint8_t> Content() const { return {buffer_.data(), size_t(offset_)}; }
  // The content, after which the writer is empty.
  base::List<uint8_t> Take();

private:
  // What distinguishes a record from its neighbours: a name, an index or nothing.
  struct Label {
    Tag flag{};
    std::string_view name{};
    int32_t index = 0;
  };

  template <class T> int32_t Record(const Label& label, FieldFlags flags, const T& value);
  template <class S> int32_t Items(Tag kind, Label label, FieldFlags flags, const S& values);
  template <class D> int32_t Pairs(Label label, FieldFlags flags, const D& map);
  int32_t Structure(Label label, const BeitWriter& content);

  // The value in the form of its TypeKey, without a record around it. Returns the number of its bytes.
  template <class T> int32_t Value(const T& value);
  template <class T> void Members(const T& object);
  // The value with its size in front, as lists and dictionaries hold it.
  template <class T> void Item(const T& value);

  // The header of a record whose body will take `body` bytes, with room for them. Returns where the record's
  // size is, for bodies that turn out longer. Inlined, since the names of members are constants.
  [[gnu::always_inline]] int32_t Begin(Tag kind, const Label& label, FieldFlags flags, int64_t body) {
    if (flushed_) FailFlushed();
    int64_t head = 4 + (label.flag == Tag::NAMED     ? 4 + int64_t(label.name.size())
                        : label.flag == Tag::INDEXED ? 4
                                                     : 0);
    Room(8 + head + body);
    uint8_t* at = buffer_.data() + offset_;
    at = Put(at, kind | label.flag);
    at = Put(at, int32_t(head + body));
    if (label.flag == Tag::NAMED) {
      at = Put(at, int32_t(label.name.size()));
      std::memcpy(at, label.name.data(), label.name.size());
      at += label.name.size();
    } else if (label.flag == Tag::INDEXED) {
      at = Put(at, label.index);
    }
    Put(at, flags);
    int32_t sizeAt = offset_ + 4;
    offset_ += int32_t(8 + head);
    return sizeAt;
  }
  void Room(int64_t size) { もっこす::EnsureCapacity(buffer_, offset_, size); }
  template <class T> static uint8_t* Put(uint8_t* at, T value) {
    std::memcpy(at, &value, sizeof value);
    return at + sizeof value;
  }
  template <Sized T> static int64_t SizeOf(const T& value) {
    if constexpr (Characters<T>) {
      return 4 + int64_t(std::string_view(value).size());
    } else {
      return std::is_enum_v<T> ? 4 : sizeof value;
    }
  }
  template <Sized T> static uint8_t* PutValue(uint8_t* at, const T& value) {
    if constexpr (Characters<T>) {
      std::string_view text = value;
      at = Put(at, int32_t(text.size()));
      std::copy(text.begin(), text.end(), at);
      return at + text.size();
    } else if constexpr (std::is_enum_v<T>) {
      return Put(at, int32_t(value));
    } else {
      return Put(at, value);
    }
  }
  // Needs room.
  template <class T> void Put(T value) {
    Put(buffer_.data() + offset_, value);
    offset_ += sizeof value;
  }
  int32_t Skip(int32_t size) { return offset_ += size, offset_ - size; }
  void PutAt(int32_t offset, int32_t value) { Put(buffer_.data() + offset, value); }
  // Fills in a size that was left open: the number of bytes written since.
  int32_t Close(int32_t sizeAt) {
    int32_t size = offset_ - sizeAt - 4;
    PutAt(sizeAt, size);
    return size;
  }
  int32_t Bytes(const void* bytes, size_t size);

  [[noreturn]] static void FailFlushed();
  [[noreturn]] static void FailAbsent();

  ByteArray buffer_ = ByteArray(1024);
  int32_t offset_ = 0;
  bool flushed_ = false;
};

// Whether the value is one that leaves no record: an absent text, list or dictionary, or an empty holder.
template <class T> bool IsAbsent(const T& value) {
  if constexpr (Holder<T>::value) {
    return !value;
  } else if constexpr (requires { value.IsNull(); }) {
    return value.IsNull();
  } else {
    return false;
  }
}

template <class T>
[[gnu::always_inline]] int32_t BeitWriter::Record(const Label& label, FieldFlags flags, const T& value) {
  if (IsAbsent(value)) FailAbsent();
  if constexpr (Holder<T>::value) {
    return Record(label, flags, *value);
  } else if constexpr (ListOf<T>::value && !ByteList<T>) {
    return Items(Tag::LIST, label, flags, value);
  } else if constexpr (Sequence<T>) {
    return Items(Tag::ARRAY, label, flags, value);
  } else if constexpr (DictionaryOf<T>::value) {
    return Pairs(label, flags, value);
  } else if constexpr (Sized<T>) {
    // Nearly all records are these.
    int64_t size = SizeOf(value);
    Begin(Tag::RECORD, label, flags, 5 + size);
    uint8_t* at = buffer_.data() + offset_;
    at = Put(at, TypeMapper::ToTypeKey<T>());
    at = Put(at, int32_t(size));
    PutValue(at, value);
    offset_ += int32_t(5 + size);
    return int32_t(size);
  } else {
    int32_t sizeAt = Begin(Tag::RECORD, label, flags, 5);
    Put(TypeMapper::ToTypeKey<T>());
    int32_t valueSizeAt = Skip(4);
    Value(value);
    int32_t size = Close(valueSizeAt);
    Close(sizeAt);
    return size;
  }
}

template <class S> int32_t BeitWriter::Items(Tag kind, Label label, FieldFlags flags, const S& values) {
  if (IsAbsent(values)) FailAbsent();
  using T = std::remove_cvref_t<decltype(*std::begin(values))>;
  int32_t sizeAt = Begin(kind, label, flags, 9);
  Put(TypeMapper::ToTypeKey<T>());
  int32_t dataSizeAt = Skip(4), countAt = Skip(4), count = 0;
  if constexpr (RawValue<T> && requires { values.data(); }) {
    // An array of numbers lies in the bytes as it lies in memory.
    if (kind == Tag::ARRAY) count = Bytes(values.data(), values.size() * sizeof(T)) / int32_t(sizeof(T));
  }
  if (count == 0) {
    for (const T& value : values) {
      kind == Tag::LIST ? Item(value) : void(Value(value));
      ++count;
    }
  }
  PutAt(countAt, count);
  Close(sizeAt);
  return Close(dataSizeAt);
}

template <class D> int32_t BeitWriter::Pairs(Label label, FieldFlags flags, const D& map) {
  if (IsAbsent(map)) FailAbsent();
  int32_t sizeAt = Begin(Tag::DICTIONARY, label, flags, 10);
  Put(TypeMapper::ToTypeKey<typename D::key_type>());
  Put(TypeMapper::ToTypeKey<typename D::mapped_type>());
  int32_t dataSizeAt = Skip(4);
  Put(int32_t(map.size()));
  for (auto& [key, value] : map) Item(key), Item(value);
  Close(sizeAt);
  // Unlike that of arrays and lists this size leaves out the count.
  int32_t dataSize = offset_ - dataSizeAt - 8;
  PutAt(dataSizeAt, dataSize);
  return dataSize;
}

template <class T> void BeitWriter::Item(const T& value) {
  Room(4);
  int32_t sizeAt = Skip(4);
  Value(value);
  Close(sizeAt);
}

template <class T> int32_t BeitWriter::Value(const T& value) {
  if (IsAbsent(value)) FailAbsent();
  if constexpr (Holder<T>::value) {
    return Value(*value);
  } else if constexpr (Sized<T>) {
    int64_t size = SizeOf(value);
    Room(size);
    PutValue(buffer_.data() + offset_, value);
    offset_ += int32_t(size);
    return int32_t(size);
  } else if constexpr (TimeValue<T>) {
    int32_t size = もっこす::Write(buffer_, offset_, value);
    offset_ += size;
    return size;
  } else {
    // The rest begins with its own length.
    Room(4);
    int32_t sizeAt = Skip(4);
    if constexpr (ByteList<T>) {
      Bytes(value.data(), value.size());
    } else if constexpr (std::same_as<T, BeitWriter>) {
      Bytes(value.buffer_.data(), size_t(value.offset_));
    } else if constexpr (Beitable<T>) {
      Members(value);
    } else {
      Write(value);
    }
    return Close(sizeAt) + 4;
  }
}

template <class T> void BeitWriter::Members(const T& object) {
  if constexpr (IBeforeBeitHandler<T>) object.BeforeBeit();
  if constexpr (WritesItself<T>) {
    // A writer of its own, since the class may ask for its length, flush or clear it.
    BeitWriter inner;
    object.LeaderToBeit(inner);
    inner.Flush();
    Bytes(inner.buffer_.data(), size_t(inner.offset_));
  } else {
    if constexpr (base::HasMembers<T>) {
      base::ForEachOwnMember<T>([&](auto member) {
        if constexpr (!std::same_as<decltype(member), base::Hole>) {
          auto kind = member.kind == base::MemberKind::Property ? FieldFlags::Property : FieldFlags::Field;
          auto& value = member.of(object);
          if (!IsAbsent(value)) WriteField(member.name, FieldFlags::Public | kind, value);
        }
      });
    }
    Room(4);
    Put(Tag::END);
  }
}

}
