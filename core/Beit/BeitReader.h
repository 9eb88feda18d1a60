#pragma once

// Walks over records without copying or decoding them. Read moves to the next record and reports its header;
// the position then lies at the value, which the caller reads, hands on or leaves alone:
//
//   BeitReader reader(bytes);
//   while (auto* record = reader.Read()) {
//     if (record->Name == "Sequence") sequence = reader.ReadInt32();
//     if (record->Name == "Rows") rows = reader.ReadList().ToList<Row>();
//   }
//
// Whatever is opened from a reader (structures, classes, collections) looks into the same bytes, with a
// position and an end of its own, and lives no longer than they do. Nothing that is stored is trusted: a size
// that leaves what holds it, a count without bytes to match, nesting without end are all a BeitError.
//
// Objects, collections and single values need core/Beit/Beit.h.

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "base/Stream.h"
#include "base/Text.h"
#include "core/Beit/BeitFormat.h"
#include "core/Beit/Beitable.h"
#include "core/Beit/Bytes.h"

namespace BeitLeader {

class ArrayReader;
class ClassReader;
class DictionaryReader;
class ListReader;
struct BeitValue;
struct StoredMembers;

class BeitReader {
public:
  // The bytes must outlive the reader; those of a temporary array or a stream are kept.
  explicit BeitReader(std::span<const uint8_t> bytes) : BeitReader(bytes, 0, -1) {}
  explicit BeitReader(std::string_view bytes)
      : BeitReader(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size())) {}
  explicit BeitReader(std::vector<uint8_t>&& bytes);
  // The rest of the stream, which stays open.
  explicit BeitReader(base::Stream& stream);
  BeitReader(std::span<const uint8_t> bytes, int32_t length) : BeitReader(bytes, 0, length) {}
  // `length` is where reading ends, counted from the start of the array, not from the offset. Negative: all
  // of it.
  BeitReader(std::span<const uint8_t> bytes, int32_t offset, int32_t length);

  // The next record's header, or null at the end. Without `forward` it is parsed at the position, as for a
  // record within a value. The end tag is reported once, as a record.
  const ::BeitLeader::RecordInfo* Read(bool forward = true);
  // The header parsed last; null before the first.
  const ::BeitLeader::RecordInfo* RecordInfo() const { return hasRecord_ ? &info_ : nullptr; }

  int32_t Offset() const { return offset_; }
  void SetOffset(int32_t offset);
  int32_t Forward(int32_t count);
  int32_t ForwardNextRecord() { return SetOffset(nextRecord_), offset_; }
  // Where the value read last ends.
  int32_t NextOffset() const { return nextOffset_; }
  int32_t BufferLength() const { return end_; }

  // These read the value at the position and leave the position where it is.
  bool ReadBoolean() { return Plain<bool>(); }
  uint8_t ReadByte() { return Plain<uint8_t>(); }
  int8_t ReadSByte() { return Plain<int8_t>(); }
  int16_t ReadInt16() { return Plain<int16_t>(); }
  uint16_t ReadUInt16() { return Plain<uint16_t>(); }
  char16_t ReadChar() { return Plain<char16_t>(); }
  int32_t ReadInt32() { return Plain<int32_t>(); }
  uint32_t ReadUInt32() { return Plain<uint32_t>(); }
  int64_t ReadInt64() { return Plain<int64_t>(); }
  uint64_t ReadUInt64() { return Plain<uint64_t>(); }
  float ReadFloat() { return Plain<float>(); }
  double ReadDouble() { return Plain<double>(); }
  Decimal ReadDecimal() { return Plain<Decimal>(); }
  Guid ReadGuid() { return Plain<Guid>(); }
  base::TimeSpan ReadTimeSpan() { return Plain<base::TimeSpan>(); }
  base::DateTime ReadDateTime() { return ReadDateTime(DefaultBeitTime); }
  base::DateTime ReadDateTime(BeitTimeOption time);
  base::Text ReadString() { return もっこす::ReadString(Block()); }
  base::List<uint8_t> ReadByteArray();
  template <class T> T Plain() {
    Need(StoredSize<T>);
    nextOffset_ = offset_ + StoredSize<T>;
    return もっこす::Read<T>(data_ + offset_);
  }

  // The records within a structure, or within a value that was a writer.
  BeitReader ReadStructre();
  BeitReader ReadStructre(BeitTimeOption time);
  // The collection that the current record holds.
  ArrayReader ReadArray();
  ArrayReader ReadArray(BeitTimeOption time);
  ListReader ReadList();
  ListReader ReadList(BeitTimeOption time);
  DictionaryReader ReadDictionary();
  DictionaryReader ReadDictionary(BeitTimeOption time);

  // A collection within a value is a record of its own: its reader, with the record found.
  BeitReader ReadNested(TypeKey type);

  // The object at the position; `attribute` stands in for the class's own.
  ClassReader CreateClassReader();
  ClassReader CreateClassReader(std::optional<BeitableAttribute> attribute);
  template <class T> T ReadClass();
  template <class T> void ReadClass(T& object);

  // The current record's value, or the value of a known form, as whatever it is. A collection is that of the
  // current record.
  BeitValue ReadValue();
  BeitValue ReadValue(BeitTimeOption time);
  BeitValue ReadValue(TypeKey type, BeitTimeOption time);

  // Whether classes may lack members that are stored. Once set, to either value, classes are read by this
  // reader's options instead of their own.
  bool AllowMissingField() const { return DefaultBeitableAttr && DefaultBeitableAttr->AllowMissing; }
  void AllowMissingField(bool allow);

  // Options for classes and times that are read without any. What is opened from this reader takes them over.
  std::optional<BeitableAttribute> DefaultBeitableAttr;
  BeitTimeOption DefaultBeitTime = BeitTimeOption::Default;

private:
  friend class ItemReader;
  friend void ReadMembers(BeitReader&, const StoredMembers&, const BeitableAttribute&, void*);

  // A reader of part of another one's bytes.
  BeitReader(const BeitReader& parent, int32_t offset, int32_t end, int32_t depth);

  // Moves to the next record if its header goes on with these bytes behind the size, and says whether it did.
  // Much quicker than Read, it keeps only tag and type.
  bool ReadExpected(std::string_view header);
  // The bytes of a value that begins with its length.
  std::span<const uint8_t> Block();
  // Makes sure that a value of `size` bytes ends within the record.
  void Need(int32_t size) const {
    if (size > limit_ - offset_) FailMalformed();
  }
  // Goes to the value behind an item's size, and returns where the item ends.
  int32_t EnterItem();
  // The size of a value of that form, found without reading it. Fails unless all of it is there.
  int32_t Measure(TypeKey type) const;
  // Fails unless the current record is of that kind.
  void Require(Tag kind) const;
  [[noreturn]] void FailMalformed() const;

  const uint8_t* data_ = nullptr;
  int32_t end_ = 0;
  int32_t offset_ = 0;
  int32_t nextOffset_ = 0;
  // Values may reach as far as the record that holds them.
  int32_t limit_ = 0;
  int32_t currentRecord_ = 0;
  int32_t nextRecord_ = 0;
  int32_t depth_ = 0;
  bool hasRecord_ = false;
  bool eodRead_ = false;
  ::BeitLeader::RecordInfo info_;
  std::shared_ptr<const std::vector<uint8_t>> kept_;
};

}
