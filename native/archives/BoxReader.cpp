// Steps through the boxes of a container. A box begins with its length, header included, in 32 bits from the
// highest byte on, and its type. A length of 1 says that the real one follows in 64 bits, 0 that the box goes
// on to the end.

#include <array>
#include <optional>
#include <span>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/streams/SectionStream.h"

namespace native {

using BoxReaderResult = BOX_READER_RESULT;

class BoxReader {
public:
  // Begins where the source stands.
  explicit BoxReader(Stream& source) : source_(source), next_(source.Position()) {}

  BoxReaderResult Read(QLT_BOX_INFO& box);
  int64_t ReadCurrent(uint8_t* buffer, int64_t size);

private:
  Stream& source_;
  int64_t next_;
  // None before the first box, behind the last one, and after a failure.
  std::optional<QLT_BOX_INFO> current_;
};

namespace {

struct BoxHead {
  uint8_t length[4];
  std::array<uint8_t, 4> type;
};
constexpr uint64_t ToTheEnd = 0, LengthFollows = 1;

bool Take(Stream& source, auto& value) {
  return source.ReadFully(reinterpret_cast<uint8_t*>(&value), sizeof value) == sizeof value;
}

uint64_t Number(std::span<const uint8_t> bytes) {
  uint64_t number = 0;
  for (uint8_t byte : bytes) number = number << 8 | byte;
  return number;
}

bool Fits(const QLT_BOX_INFO& box, Stream& source) {
  int64_t end = source.Length();
  return box.Offset >= 0 && box.Offset <= end && box.BoxSize >= 0 && box.BoxSize <= end - box.Offset;
}

}

BoxReaderResult BoxReader::Read(QLT_BOX_INFO& box) {
  current_.reset();
  int64_t end = source_.Length();
  if (next_ < 0 || end < 0) return BoxReaderResult::FAIL;
  if (next_ >= end) return BoxReaderResult::EOF_;
  BoxHead head;
  if (source_.Seek(next_, SEEK_ORIGIN::BEGIN) != next_ || !Take(source_, head)) return BoxReaderResult::FAIL;
  int64_t headSize = sizeof head;
  uint64_t size = Number(head.length);
  if (size == LengthFollows) {
    uint8_t length[8];
    if (!Take(source_, length)) return BoxReaderResult::FAIL;
    size = Number(length);
    headSize += sizeof length;
  } else if (size == ToTheEnd) {
    size = uint64_t(end - next_);
  }
  if (size < uint64_t(headSize) || size > uint64_t(end - next_)) return BoxReaderResult::FAIL;

  current_ = {int64_t(size) - headSize, head.type, next_ + headSize};
  next_ += int64_t(size);
  box = *current_;
  return BoxReaderResult::OK;
}

int64_t BoxReader::ReadCurrent(uint8_t* buffer, int64_t size) {
  if (!current_) return -1;
  return SectionStream(source_, current_->Offset, current_->BoxSize).ReadFully(buffer, size);
}

BoxReader* QltBoxReaderCreate(Stream* source) {
  if (!source) return nullptr;
  return Try<BoxReader*>(nullptr, [&] { return new BoxReader(*source); });
}
void QltBoxReaderDispose(BoxReader* reader) { delete reader; }

BoxReaderResult QltBoxReaderRead(BoxReader* reader, QLT_BOX_INFO* box) {
  if (!reader || !box) return BoxReaderResult::FAIL;
  return Try(BoxReaderResult::FAIL, [&] { return reader->Read(*box); });
}

// Always the box's content from its beginning.
int64_t QltBoxReaderReadCurrentBox(BoxReader* reader, uint8_t* buffer, int64_t size) {
  if (!reader || size < 0 || (size > 0 && !buffer)) return -1;
  return Try<int64_t>(-1, [&] { return reader->ReadCurrent(buffer, size); });
}

// The box is read from a source of its own, so that the reader can go on meanwhile.
Stream* QltBoxReaderGetStream(BoxReader* reader, QLT_BOX_INFO* box, Stream* source) {
  if (!reader || !box || !source) return nullptr;
  return Try<Stream*>(nullptr, [&]() -> Stream* {
    return Fits(*box, *source) ? new SectionStream(*source, box->Offset, box->BoxSize) : nullptr;
  });
}

void* QltBoxReaderCloseStream(BoxReader*, Stream* stream) {
  if (stream) stream->Close();
  return nullptr;
}

}
