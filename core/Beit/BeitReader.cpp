/*
 * Parses record headers in a byte array and hands out bounded views of the values behind them.
 * Read sets the position to a value and limit_ to the end of its record; the value readers check
 * against limit_ and report the value's end in nextOffset_ without moving the position.
 * Structures, classes and nested collections get a reader over the same bytes with an end of its
 * own and one more level of depth. Opening the current record's value or collection needs a Read
 * first, because it goes by the header kept in info_.
 */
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
  // The table ends at Array, so OrderdKeyValue is refused along with bytes that are no key at all.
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
  // Moving a vector keeps its storage in place, so data_ stays valid. Copies of this reader share
  // the storage; readers opened from it don't, and rely on it staying alive.
  kept_ = std::make_shared<const std::vector<uint8_t>>(std::move(bytes));
}

BeitReader::BeitReader(base::Stream& stream) : BeitReader(base::ReadToEnd(stream)) {}

BeitReader::BeitReader(const BeitReader& parent, int32_t offset, int32_t end, int32_t depth)
    : DefaultBeitableAttr(parent.DefaultBeitableAttr), DefaultBeitTime(parent.DefaultBeitTime),
      data_(parent.data_), end_(end), offset_(offset), limit_(end), depth_(depth) {
  // The outermost reader has depth 0, so level 100 still opens and 101 fails.
  if (depth_ > MaxDepth) parent.FailMalformed();
}

const RecordInfo* BeitReader::Read(bool forward) {
  // Going forward starts from the end of the last record and not from the position, so values may
  // be left unread or half read.
  int32_t start = forward && hasRecord_ ? nextRecord_ : offset_;
  if (eodRead_ || start >= end_) return nullptr;
  // Set before parsing, so that a failure reports where the broken record starts.
  currentRecord_ = offset_ = start;
  limit_ = end_;

  // A position of its own keeps the header's fields in registers, which matters where every member has one.
  const uint8_t* at = data_ + start;
  const uint8_t* end = data_ + end_;
  auto take = [&]<class T>(T) {
    if (end - at < std::ptrdiff_t(sizeof(T))) FailMalformed();
    at += sizeof(T);
    return もっこす::Read<T>(at - sizeof(T));
  };
  ::BeitLeader::RecordInfo info{.Tag = take(Tag())};
  if (info.Tag != Tag::END) {
    info.RawRecordSize = take(int32_t());
    if (info.RawRecordSize < 0 || info.RawRecordSize > end - at) FailMalformed();
    // From here on the header's fields are checked against the record's own end, so a name's
    // length can't reach into the next record.
    end = at + info.RawRecordSize;
    if (Has(info.Tag, Tag::NAMED)) {
      auto length = take(int32_t());
      if (length < 0 || length > end - at) FailMalformed();
      info.Name = {reinterpret_cast<const char*>(at), size_t(length)};
      at += length;
    }
    info.Index = Has(info.Tag, Tag::INDEXED) ? take(int32_t()) : -1;
    info.FieldFlags = take(FieldFlags());

    auto is = [&](Tag kind) {
      return info.Tag == kind || info.Tag == (kind | Tag::NAMED) || info.Tag == (kind | Tag::INDEXED);
    };
    if (is(Tag::STRUCTURE)) {
      info.DataSize = take(int32_t());
    } else if (is(Tag::DICTIONARY)) {
      info.DictionaryInfo.KeyType = take(TypeKey());
      info.DictionaryInfo.ValueType = take(TypeKey());
      info.DataSize = take(int32_t());
      info.DictionaryInfo.Count = take(int32_t());
    } else {
      info.Type = take(TypeKey());
      take(int32_t()); // the value's size, which the record's own size covers
    }
  }
  info_ = info;
  offset_ = int32_t(at - data_);
  nextRecord_ = limit_ = int32_t(end - data_);
  // The end tag has no size, so its end is the position right after it; from then on Read returns
  // null even if bytes follow.
  if (info.Tag == Tag::END) nextRecord_ = offset_, eodRead_ = true;
  hasRecord_ = true;
  return &info_;
}

bool BeitReader::ReadExpected(std::string_view header) {
  // `header` holds the name's length, the name, the flags and the TypeKey, after which comes the
  // value's size. For the name Id that is 4 + 2 + 4 + 1 = 11 bytes, so the value lies 23 bytes
  // after the start and the record's size must be at least 15. Until everything matches nothing is
  // changed, so the caller can still use Read.
  int32_t start = hasRecord_ ? nextRecord_ : offset_, head = 8 + int32_t(header.size()) + 4;
  if (end_ - start < head || もっこす::Read<Tag>(data_ + start) != Tag::NAMED_RECORD) return false;
  if (std::memcmp(data_ + start + 8, header.data(), header.size()) != 0) return false;
  auto size = もっこす::Read<int32_t>(data_ + start + 4);
  if (size < head - 8 || size > end_ - start - 8) return false;
  currentRecord_ = start;
  offset_ = start + head;
  nextRecord_ = limit_ = start + 8 + size;
  hasRecord_ = true;
  info_.Tag = Tag::NAMED_RECORD;
  info_.Type = TypeKey(header.back());
  return true;
}

void BeitReader::SetOffset(int32_t offset) {
  if (offset < 0) FailMalformed();
  offset_ = offset;
  // Inside the current record values stay bounded by it; elsewhere just by the reader's end, until
  // a record is read again.
  limit_ = offset >= currentRecord_ && offset < nextRecord_ ? nextRecord_ : end_;
}

int32_t BeitReader::Forward(int32_t count) {
  if (count > std::numeric_limits<int32_t>::max() - offset_) FailMalformed();
  SetOffset(offset_ + count);
  return offset_;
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
  // Measure counts the length field too: a text of 5 bytes gives 9, so the value ends at offset_ +
  // 9 and the span has 5 bytes.
  int32_t size = Measure(TypeKey::BYTE_ARRAY);
  nextOffset_ = offset_ + size;
  return {data_ + offset_ + 4, size_t(size - 4)};
}

int32_t BeitReader::Measure(TypeKey type) const {
  int32_t size = SizeOf(type);
  if (size > 0) {
    Need(size);
    return size;
  }
  Need(4);
  size = もっこす::Read<int32_t>(data_ + offset_);
  // A length near the int32 maximum would overflow if 4 were added before this check.
  if (size < 0 || size > limit_ - offset_ - 4) FailMalformed();
  return size + 4;
}

int32_t BeitReader::EnterItem() {
  limit_ = offset_ + Measure(TypeKey::BYTE_ARRAY);
  offset_ += 4;
  return limit_;
}

BeitReader BeitReader::ReadStructre() {
  // Called for its length check and for nextOffset_, which becomes the end of the new reader.
  Block();
  return BeitReader(*this, offset_ + 4, nextOffset_, depth_ + 1);
}

BeitReader BeitReader::ReadStructre(BeitTimeOption time) {
  BeitReader records = ReadStructre();
  records.DefaultBeitTime = time;
  return records;
}

BeitReader BeitReader::ReadNested(TypeKey type) {
  Tag needed = type == TypeKey::Array ? Tag::ARRAY : type == TypeKey::List ? Tag::LIST : Tag::DICTIONARY;
  BeitReader inner = ReadStructre();
  // A value without a record leaves hasRecord_ false, and Require fails on that.
  inner.Read();
  inner.Require(needed);
  return inner;
}

void BeitReader::Require(Tag kind) const {
  if (!hasRecord_) FailMalformed();
  if (Has(info_.Tag, kind)) return;
  throw BeitError(fmt::format("{} が必要だが {} が来た", base::EnumText(kind), base::EnumText(info_.Type)));
}

ArrayReader BeitReader::ReadArray() { return ReadArray(DefaultBeitTime); }
ArrayReader BeitReader::ReadArray(BeitTimeOption time) {
  Require(Tag::ARRAY);
  return ArrayReader(*this, time);
}
ListReader BeitReader::ReadList() { return ReadList(DefaultBeitTime); }
ListReader BeitReader::ReadList(BeitTimeOption time) {
  Require(Tag::LIST);
  return ListReader(*this, time);
}
DictionaryReader BeitReader::ReadDictionary() { return ReadDictionary(DefaultBeitTime); }
DictionaryReader BeitReader::ReadDictionary(BeitTimeOption time) {
  Require(Tag::DICTIONARY);
  return DictionaryReader(*this, time);
}

ClassReader BeitReader::CreateClassReader() { return CreateClassReader(DefaultBeitableAttr); }
ClassReader BeitReader::CreateClassReader(std::optional<BeitableAttribute> attribute) {
  return ClassReader(ReadStructre(), attribute);
}

BeitValue BeitReader::ReadValue() { return ReadValue(DefaultBeitTime); }
BeitValue BeitReader::ReadValue(BeitTimeOption time) {
  if (!hasRecord_) FailMalformed();
  // After Read the position is at the inner length, so a structure opens like any value that
  // begins with its length.
  if (Has(info_.Tag, Tag::STRUCTURE)) return ReadStructre(time);
  return ReadValue(info_.Type, time);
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
  case TypeKey::BEIT: return ReadStructre(time);
  case TypeKey::Serializable: return CreateClassReader();
  case TypeKey::Dictionary: return ReadDictionary(time);
  case TypeKey::List: return ReadList(time);
  case TypeKey::Array: return ReadArray(time);
  case TypeKey::OrderdKeyValue: break;
  }
  throw BeitError(fmt::format("{}: なにそれこわい", base::EnumText(type)));
}

void BeitReader::AllowMissingField(bool allow) {
  if (!DefaultBeitableAttr) DefaultBeitableAttr.emplace();
  DefaultBeitableAttr->AllowMissing = allow;
}

// Nested readers share data_, so the number counts from the start of the whole array at any depth.
void BeitReader::FailMalformed() const {
  throw BeitError(fmt::format("Beitが壊れてる: {}バイト目", offset_));
}

}
