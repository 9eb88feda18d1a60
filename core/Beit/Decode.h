#pragma once

// How stored values become the program's: by the type that is wanted, checked against the form that is
// stored.

#include <type_traits>
#include <utility>

#include "core/Beit/BeitValue.h"

namespace BeitLeader {

[[noreturn]] void FailType(TypeKey wanted, TypeKey stored);
// Fails unless the stored form is the wanted one.
inline void ExpectType(TypeKey wanted, TypeKey stored) {
  if (wanted != stored) FailType(wanted, stored);
}

// Reads the value at the position, which is stored in the form of `type`, and sets NextOffset behind it.
template <class T> void ReadInto(BeitReader& reader, TypeKey type, BeitTimeOption time, T& value);
// Reads the record that the reader has just found, of whatever kind.
template <class T> void ReadRecordInto(BeitReader& reader, BeitTimeOption time, T& value);

// The form of a record's whole value. A collection's header tells only that of its items.
inline TypeKey FormOf(const RecordInfo& record) {
  return Has(record.Tag, Tag::DICTIONARY)  ? TypeKey::Dictionary
         : Has(record.Tag, Tag::LIST)      ? TypeKey::List
         : Has(record.Tag, Tag::ARRAY)     ? TypeKey::Array
         : Has(record.Tag, Tag::STRUCTURE) ? TypeKey::BEIT
                                           : record.Type;
}

// An empty holder's new content.
template <class T> auto& Fill(std::shared_ptr<T>& holder) { return *(holder = std::make_shared<T>()); }
template <class T> auto& Fill(std::optional<T>& holder) { return holder.emplace(); }

template <class T> void ReadInto(BeitReader& reader, TypeKey type, BeitTimeOption time, T& value) {
  if constexpr (Holder<T>::value) {
    ReadInto(reader, type, time, Fill(value));
  } else if constexpr (std::same_as<T, BeitValue>) {
    value = IsCollection(type) ? reader.ReadNested(type).ReadValue(type, time) : reader.ReadValue(type, time);
  } else if constexpr (std::is_enum_v<T>) {
    ExpectType(TypeKey::INT32, type);
    value = T(reader.ReadInt32());
  } else {
    ExpectType(TypeMapper::ToTypeKey<T>(), type);
    if constexpr (std::same_as<T, base::DateTime>) {
      value = reader.ReadDateTime(time);
    } else if constexpr (RawValue<T> || TimeValue<T>) {
      value = reader.Plain<T>();
    } else if constexpr (ByteList<T>) {
      value = reader.ReadByteArray();
    } else if constexpr (Characters<T>) {
      value = reader.ReadString();
    } else if constexpr (std::same_as<T, BeitReader>) {
      value = reader.ReadStructre(time);
    } else if constexpr (Beitable<T>) {
      reader.ReadClass(value);
    } else {
      BeitReader inner = reader.ReadNested(type);
      ReadRecordInto(inner, time, value);
    }
  }
}

template <class T> void ReadRecordInto(BeitReader& reader, BeitTimeOption time, T& value) {
  auto& record = *reader.RecordInfo();
  if constexpr (Holder<T>::value) {
    ReadRecordInto(reader, time, Fill(value));
  } else if (Has(record.Tag, Tag::DICTIONARY)) {
    if constexpr (DictionaryOf<T>::value) {
      value = reader.ReadDictionary(time).template DangerousRead<T>();
    } else {
      ExpectType(TypeMapper::ToTypeKey<T>(), FormOf(record));
    }
  } else if (Has(record.Tag, Tag::LIST) || Has(record.Tag, Tag::ARRAY)) {
    if constexpr (Sequence<T>) {
      value = Has(record.Tag, Tag::LIST) ? reader.ReadList(time).template DangerousRead<T>()
                                         : reader.ReadArray(time).template DangerousRead<T>();
    } else {
      ExpectType(TypeMapper::ToTypeKey<T>(), FormOf(record));
    }
  } else {
    ReadInto(reader, FormOf(record), time, value);
  }
}

// A number that was stored in a narrower form, or a whole one that fits: a class may change the width of its
// members and still read what it stored before.
template <class T> bool ReadNumber(BeitReader& reader, TypeKey type, T& value) {
  auto take = [&](auto stored) {
    if constexpr (std::floating_point<T> != std::floating_point<decltype(stored)>) {
      return false;
    } else if constexpr (std::integral<T>) {
      if (!std::in_range<T>(stored)) return false;
    }
    value = T(stored);
    return true;
  };
  switch (type) {
  case TypeKey::BYTE: return take(reader.ReadByte());
  case TypeKey::SBYTE: return take(reader.ReadSByte());
  case TypeKey::INT16: return take(reader.ReadInt16());
  case TypeKey::UINT16: return take(reader.ReadUInt16());
  case TypeKey::INT32: return take(reader.ReadInt32());
  case TypeKey::UINT32: return take(reader.ReadUInt32());
  case TypeKey::INT64: return take(reader.ReadInt64());
  case TypeKey::UINT64: return take(reader.ReadUInt64());
  case TypeKey::FLOAT: return take(reader.ReadFloat());
  default: return false;
  }
}

// A member of an object takes the options of the object that holds it, and is told nothing of its end.
template <class T>
void ReadMember(BeitReader& reader, const BeitableAttribute& options, BeitTimeOption time, T& value) {
  TypeKey type = FormOf(*reader.RecordInfo());
  if constexpr (Holder<T>::value) {
    ReadMember(reader, options, time, Fill(value));
  } else if constexpr (Beitable<T>) {
    ExpectType(TypeKey::Serializable, type);
    BeitReader records = reader.ReadStructre();
    if constexpr (std::is_move_assignable_v<T>) value = T();
    if constexpr (WritesItself<T>) {
      value.BeitToLeader(records);
    } else {
      ReadMembers(records, StoredMembers::Of<T>(), options, &value);
    }
  } else if constexpr (std::is_arithmetic_v<T> && !std::same_as<T, bool> && !std::same_as<T, char16_t>) {
    if (type == TypeMapper::ToTypeKey<T>() || !ReadNumber(reader, type, value))
      ReadRecordInto(reader, time, value);
  } else {
    ReadRecordInto(reader, time, value);
  }
}

template <class T> const StoredMembers& StoredMembers::Of() {
  static const StoredMembers list = [] {
    StoredMembers list{&typeid(T)};
    if constexpr (base::HasMembers<T>) {
      // Where a member lies is seen on an object.
      const T sample{};
      auto add = [&](auto member) {
        if constexpr (!std::same_as<decltype(member), base::Hole>) {
          using M = typename decltype(member)::Type;
          auto offset =
              reinterpret_cast<const char*>(&member.of(sample)) - reinterpret_cast<const char*>(&sample);
          auto read = [](BeitReader& reader, const BeitableAttribute& options, BeitTimeOption time,
                         void* value) { ReadMember(reader, options, time, *static_cast<M*>(value)); };
          list.Add({member.name, member.kind, member.time, offset, read, {}}, TypeMapper::ToTypeKey<M>());
        }
      };
      base::ForEachMember<T>(add);
      size_t all = list.members.size();
      base::ForEachOwnMember<T>(add);
      list.firstOwn = 2 * all - list.members.size();
      list.members.resize(all);
    }
    return list;
  }();
  return list;
}

template <class T> T BeitReader::ReadClass() {
  T object{};
  ReadClass(object);
  return object;
}
template <class T> void BeitReader::ReadClass(T& object) { CreateClassReader().ReadClass(object); }

}
