#include "core/Beit/Decode.h"
#include "core/Beit/DumpObzekt.h"

namespace BeitLeader {

ItemReader::ItemReader(BeitReader& parent, int32_t offset, int32_t length, int32_t smallest,
                       BeitTimeOption time)
    : reader_(parent, parent.offset_ + offset, parent.limit_, parent.depth_), header_(parent.info_),
      firstOffset_(reader_.offset_), length_(length), time_(time) {
  if (length < 0 || length > (reader_.end_ - reader_.offset_) / smallest) parent.FailMalformed();
  parent.nextOffset_ = parent.limit_;
}

void ItemReader::Reset() {
  index_ = 0;
  reader_.SetOffset(firstOffset_);
}

BeitReader ItemReader::TakeUndecoded(TypeKey type, bool hasSize) {
  int32_t start = reader_.offset_;
  Take(type, hasSize, [](BeitReader&) {});
  return BeitReader(reader_, start, reader_.offset_, reader_.depth_);
}

const uint8_t* ItemReader::TakeRaw(size_t size) {
  int64_t all = int64_t(length_ - index_) * int64_t(size);
  if (all > reader_.end_ - reader_.offset_) reader_.FailMalformed();
  const uint8_t* first = reader_.data_ + reader_.offset_;
  index_ = length_;
  reader_.Forward(int32_t(all));
  return first;
}

SequenceReader::SequenceReader(BeitReader& parent, bool hasSizes, BeitTimeOption time)
    : ItemReader(parent, 4, parent.ReadInt32(), hasSizes ? 5 : 1, time), hasSizes_(hasSizes) {}

BeitValue ArrayReader::ReadValue(TypeKey type) {
  BeitValue value;
  Take(type, false, value);
  return value;
}

std::shared_ptr<DumpObzekt> ArrayReader::DumpValue(TypeKey type) {
  return DumpObzekt::Of(header_.Tag, ReadValue(type));
}

DictionaryReader::DictionaryReader(BeitReader& parent, BeitTimeOption time)
    : ItemReader(parent, 0, parent.RecordInfo()->DictionaryInfo.Count, 10, time) {}

void DictionaryReader::FailDuplicate() { throw BeitError("同じキーが二つある"); }

}
