#include "core/Beit/BeitReader.h"

#include <array>
#include <limits>

#include <fmt/format.h>

#include "core/Beit/Decode.h"

namespace BeitLeader {

namespace {

// What a value takes by its TypeKey; 0: it begins with its length.
constexpr std::array<int32_t, 23> Sizes = {1, 1, 0,  1,  4,  8,  2, 2, 4, 4, 8, 8,
                                           2, 0, 16, 16, 12, 12, 0, 0, 0, 0, 0};

int32_t SizeOf(TypeKey type) {
  if (size_t(type) >= Sizes.size()) throw BeitError(fmt::format("{}: なにそれこわい", base::EnumText(type)));
  return Sizes[size_t(type)];
}

}

BeitReader::BeitReader(std::span<const uint8_t> bytes, int32_t offset, int32_t length) : data_(bytes.data()) {
  if (bytes.size() > size_t(std::numeric_limits<int32_t>::max()))
    throw BeitError("2GiBを超えるBeitは読めない");
  if (offset < 0 || length > int64_t(bytes.size())) throw BeitError("Beitの範囲が配列の外にある");
  end_ = limit_ = length < 0 ? int32_t(bytes.size()) : length;
  offset_ = offset;
}

BeitReader::BeitReader(std::vector<uint8_t>&& bytes) : BeitReader(std::span<const uint8_t>(bytes)) {
  kept_ = std::make_shared<const std::vector<uint8_t>>(std::move(bytes));
}

BeitReader::BeitReader(base::Stream& stream) : BeitReader(base::ReadToEnd(stream)) {}

BeitReader::BeitReader(const BeitReader& parent, int32_t offset, int32_t end, int32_t depth)
    : DefaultBeitableAttr(parent.DefaultBeitableAttr), DefaultBeitTime(parent.DefaultBeitTime),
      data_(parent.data_), end_(end), offset_(offset), limit_(end), depth_(depth) {
  if (depth_ > MaxDepth) parent.FailMalformed();
}

const RecordInfo* BeitReader::Read(bool forward) {
  int32_t at = forward && hasRecord_ ? nextRecord_ : offset_;
  if (eodRead_ || at >= end_) return nullptr;
  currentRecord_ = offset_ = at;
  limit_ = end_;
  auto tag = Header<Tag>();
  if (tag == Tag::END) {
    info_ = {.Tag = Tag::END};
    nextRecord_ = offset_;
    hasRecord_ = eodRead_ = true;
    return &info_;
  }
  auto size = Header<int32_t>();
  if (size < 0 || size > end_ - offset_) FailMalformed();
  nextRecord_ = limit_ = offset_ + size;
  hasRecord_ = true;

  info_ = {.Tag = tag, .RawRecordSize = size, .Index = -1};
  if (Has(tag, Tag::NAMED)) {
    auto name = Block();
    info_.Name = {reinterpret_cast<const char*>(name.data()), name.size()};
    offset_ = nextOffset_;
  }
  if (Has(tag, Tag::INDEXED)) info_.Index = Header<int32_t>();
  info_.FieldFlags = Header<FieldFlags>();

  auto is = [&](Tag kind) {
    return tag == kind || tag == (kind | Tag::NAMED) || tag == (kind | Tag::INDEXED);
  };
  if (is(Tag::STRUCTURE)) {
    info_.DataSize = Header<int32_t>();
  } else if (is(Tag::DICTIONARY)) {
    info_.DictionaryInfo.KeyType = Header<TypeKey>();
    info_.DictionaryInfo.ValueType = Header<TypeKey>();
    info_.DataSize = Header<int32_t>();
    info_.DictionaryInfo.Count = Header<int32_t>();
  } else {
    info_.Type = Header<TypeKey>();
    Header<int32_t>(); // the value's size, which the record's own size covers
  }
  return &info_;
}

void BeitReader::SetOffset(int32_t offset) {
  if (offset < 0) FailMalformed();
  offset_ = offset;
  limit_ = offset >= currentRecord_ && offset < nextRecord_ ? nextRecord_ : end_;
}

base::DateTime BeitReader::ReadDateTime(BeitTimeOption time) {
  auto utc = Plain<base::DateTime>();
  return time == BeitTimeOption::Local ? utc.ToLocal() : utc;
}

base::List<uint8_t> BeitReader::ReadByteArray() {
  auto bytes = Block();
  return std::vector<uint8_t>(bytes.begin(), bytes.end());
}

std::span<const uint8_t> BeitReader::Block() {
  int32_t size = Measure(TypeKey::BYTE_ARRAY);
  nextOffset_ = offset_ + size;
  return {data_ + offset_ + 4, size_t(size - 4)};
}

int32_t BeitReader::Measure(TypeKey type) const {
  int32_t size = SizeOf(type);
  if (size > 0) return size;
  Need(4);
  size = もっこす::Read<int32_t>(data_ + offset_);
  if (size < 0 || size > limit_ - offset_ - 4) FailMalformed();
  return size + 4;
}

int32_t BeitReader::EnterItem() {
  limit_ = offset_ + Measure(TypeKey::BYTE_ARRAY);
  offset_ += 4;
  return limit_;
}

BeitReader BeitReader::ReadStructre() {
  Block();
  return BeitReader(*this, offset_ + 4, nextOffset_, depth_ + 1);
}

BeitReader BeitReader::ReadNested(TypeKey type) {
  Tag needed = type == TypeKey::Array ? Tag::ARRAY : type == TypeKey::List ? Tag::LIST : Tag::DICTIONARY;
  BeitReader inner = ReadStructre();
  auto* record = inner.Read();
  if (!record) FailMalformed();
  if (!Has(record->Tag, needed)) {
    throw BeitError(
        fmt::format("{} が必要だが {} が来た", base::EnumText(needed), base::EnumText(record->Type)));
  }
  return inner;
}

ArrayReader BeitReader::ReadArray() { return ReadArray(DefaultBeitTime); }
ArrayReader BeitReader::ReadArray(BeitTimeOption time) { return ArrayReader(*this, time); }
ListReader BeitReader::ReadList() { return ReadList(DefaultBeitTime); }
ListReader BeitReader::ReadList(BeitTimeOption time) { return ListReader(*this, time); }
DictionaryReader BeitReader::ReadDictionary() { return ReadDictionary(DefaultBeitTime); }
DictionaryReader BeitReader::ReadDictionary(BeitTimeOption time) { return DictionaryReader(*this, time); }

ClassReader BeitReader::CreateClassReader() { return CreateClassReader(DefaultBeitableAttr); }
ClassReader BeitReader::CreateClassReader(std::optional<BeitableAttribute> attribute) {
  return ClassReader(ReadStructre(), attribute);
}

BeitValue BeitReader::ReadValue() {
  if (!hasRecord_) FailMalformed();
  if (Has(info_.Tag, Tag::STRUCTURE)) return ReadStructre();
  return ReadValue(info_.Type, DefaultBeitTime);
}

BeitValue BeitReader::ReadValue(TypeKey type, BeitTimeOption time) {
  switch (type) {
  case TypeKey::BOOL: return ReadBoolean();
  case TypeKey::BYTE: return ReadByte();
  case TypeKey::BYTE_ARRAY: return ReadByteArray();
  case TypeKey::SBYTE: return ReadSByte();
  case TypeKey::FLOAT: return ReadFloat();
  case TypeKey::DOUBLE: return ReadDouble();
  case TypeKey::INT16: return ReadInt16();
  case TypeKey::UINT16: return ReadUInt16();
  case TypeKey::INT32: return ReadInt32();
  case TypeKey::UINT32: return ReadUInt32();
  case TypeKey::INT64: return ReadInt64();
  case TypeKey::UINT64: return ReadUInt64();
  case TypeKey::CHAR: return ReadChar();
  case TypeKey::STRING: return ReadString();
  case TypeKey::DECIMAL: return ReadDecimal();
  case TypeKey::GUID: return ReadGuid();
  case TypeKey::TIMESPAN: return ReadTimeSpan();
  case TypeKey::DATETIME: return ReadDateTime(time);
  case TypeKey::BEIT: return ReadStructre();
  case TypeKey::Serializable: return CreateClassReader();
  case TypeKey::Dictionary: return ReadNested(type).ReadDictionary(time);
  case TypeKey::List: return ReadNested(type).ReadList(time);
  case TypeKey::Array: return ReadNested(type).ReadArray(time);
  case TypeKey::OrderdKeyValue: break;
  }
  throw BeitError(fmt::format("{}: なにそれこわい", base::EnumText(type)));
}

void BeitReader::AllowMissingField(bool allow) {
  if (!DefaultBeitableAttr) DefaultBeitableAttr.emplace();
  DefaultBeitableAttr->AllowMissing = allow;
}

void BeitReader::FailMalformed() const {
  throw BeitError(fmt::format("Beitが壊れてる: {}バイト目", offset_));
}

}
