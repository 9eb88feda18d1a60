#pragma once

// Beit is the game's own record format: tables, save files, receipts and lists are stored in it. A stream is
// a sequence of records and an end tag. Each record says what it holds, may carry the name of a member, and
// knows its own size, so a reader steps over what it doesn't want, and stored data stays readable when a
// class gains or loses members.
//
//   record      Tag u32 · size of the rest i32 · [length i32, name] · [index i32] · FieldFlags u32 · body
//
// The body follows from the tag:
//
//   RECORD      TypeKey u8 · value size i32 · value
//   ARRAY       TypeKey u8 · data size i32 · count i32 · values
//   LIST        TypeKey u8 · data size i32 · count i32 · (size i32, value)…
//   DICTIONARY  two TypeKeys u8 · data size i32 · count i32 · (size i32, key, size i32, value)…
//   STRUCTURE   n + 4 i32 · n i32 · a stream of n bytes
//
// Numbers are little-endian and nothing is aligned. The data size of arrays and lists counts the four bytes
// of the count, that of dictionaries doesn't.

#include <bit>
#include <cstdint>
#include <stdexcept>
#include <string_view>

#include "base/Enum.h"
#include "base/Members.h"

namespace BeitLeader {

static_assert(std::endian::native == std::endian::little, "Values are copied as they lie in memory");

// A kind is one bit; NAMED or INDEXED may be added.
ENUM_OF(Tag, uint32_t, RECORD = 1, ARRAY = 2, STRUCTURE = 4, DICTIONARY = 8, LIST = 16, KEY_VALUE = 32,
        NAMED = 0x800000, NAMED_RECORD = 0x800001, NAMED_ARRAY = 0x800002, NAMED_STRUCTURE = 0x800004,
        NAMED_DICTIONARY = 0x800008, NAMED_LIST = 0x800010, NAMED_KEY_VALUE = 0x800020, INDEXED = 0x1000000,
        INDEXED_RECORD = 0x1000001, INDEXED_ARRAY = 0x1000002, INDEXED_STRUCTURE = 0x1000004,
        INDEXED_DICTIONARY = 0x1000008, INDEXED_LIST = 0x1000010, INDEXED_KEY_VALUE = 0x1000020,
        END = 0x80000000)
ENUM_FLAGS(Tag)

// How a value lies in the bytes. From BYTE_ARRAY, STRING and BEIT to Array the value begins with its own
// length.
ENUM_OF(TypeKey, uint8_t, BOOL, BYTE, BYTE_ARRAY, SBYTE, FLOAT, DOUBLE, INT16, UINT16, INT32, UINT32, INT64,
        UINT64, CHAR, STRING, DECIMAL, GUID, TIMESPAN, DATETIME, BEIT, Serializable, Dictionary, List, Array,
        OrderdKeyValue)

constexpr bool IsCollection(TypeKey type) {
  return type == TypeKey::Dictionary || type == TypeKey::List || type == TypeKey::Array;
}

// The families of types. Records don't store them.
ENUM_OF(BaseType, uint16_t, PRIMITIVE = 1, STRING = 2, ARRAY = 4, DICTIONARY = 5, STRUCT = 16)

// What kind of member a record was written for.
ENUM_OF(FieldFlags, uint32_t, Field = 0x200, Property = 0x400, Public = 0x20000, Private = 0x40000,
        Protected = 0x80000, Default = 0x20200)
ENUM_FLAGS(FieldFlags)

// How a stored time, which is always UTC, is handed back.
using BeitTimeOption = base::TimeOption;

struct DictionaryInfo {
  TypeKey KeyType{};
  TypeKey ValueType{};
  int32_t Count = 0;
};

// One record's header, as a reader reports it. The name points into the reader's bytes; without one its
// data() is null.
struct RecordInfo {
  BeitLeader::Tag Tag{};
  // Of values, arrays and lists; 0 otherwise.
  TypeKey Type{};
  int32_t RawRecordSize = 0;
  // Of structures and dictionaries; 0 otherwise.
  int32_t DataSize = 0;
  std::string_view Name;
  int32_t Index = 0;
  BeitLeader::FieldFlags FieldFlags{};
  BeitLeader::DictionaryInfo DictionaryInfo;
};

// Whatever goes wrong with a record: misuse of a writer, malformed bytes, data that doesn't fit the class.
struct BeitError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Nested deeper than any data of the game; more is an attack on the stack.
inline constexpr int MaxDepth = 100;

}
