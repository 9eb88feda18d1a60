#include "core/Beit/Decode.h"

namespace BeitLeader {

ItemReader::ItemReader(BeitReader& parent, int32_t offset, int32_t length, int32_t smallest,
                       BeitTimeOption time)
    : reader_(parent, parent.offset_ + offset, parent.limit_, parent.depth_), length_(length), time_(time) {
  if (length < 0 || length > (reader_.end_ - reader_.offset_) / smallest) parent.FailMalformed();
  parent.nextOffset_ = parent.limit_;
  reader_.info_ = parent.info_;
}

void ItemReader::Count() {
  if (!Next()) throw BeitError("もう要素がない");
  ++index_;
}

const uint8_t* ItemReader::TakeRaw(size_t size) {
  int64_t all = int64_t(length_ - index_) * int64_t(size);
  if (all > reader_.end_ - reader_.offset_) reader_.FailMalformed();
  index_ = length_;
  return reader_.data_ + reader_.offset_;
}

SequenceReader::SequenceReader(BeitReader& parent, bool hasSizes, BeitTimeOption time)
    : ItemReader(parent, 4, parent.ReadInt32(), hasSizes ? 5 : 1, time), hasSizes_(hasSizes) {}

DictionaryReader::DictionaryReader(BeitReader& parent, BeitTimeOption time)
    : ItemReader(parent, 0, parent.RecordInfo()->DictionaryInfo.Count, 10, time) {}

void DictionaryReader::FailDuplicate() { throw BeitError("同じキーが二つある"); }

}
