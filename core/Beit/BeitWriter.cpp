/*
 * Holds the writer's parts that depend on no value type: closing a stream, handing out its bytes
 * and nesting one stream in another.
 */
#include "core/Beit/BeitWriter.h"

namespace BeitLeader {

void BeitWriter::Flush(bool trim) {
  if (flushed_) return;
  Room(4);
  Put(Tag::END);
  flushed_ = true;
  if (trim) buffer_.Resize(size_t(offset_));
}

base::List<uint8_t> BeitWriter::Take() {
  base::List<uint8_t> content(Content().begin(), Content().end());
  Clear();
  return content;
}

int32_t BeitWriter::Structure(Label label, const BeitWriter& content) {
  if (flushed_) FailFlushed();
  if (!content.flushed_) throw BeitError("Flushされてないじゃねえか");
  // The body is two sizes and the stream: for 20 bytes it takes 28, and starts with 24, then 20.
  Begin(Tag::STRUCTURE, label, FieldFlags::Default, 8 + int64_t(content.offset_));
  Put(content.offset_ + 4);
  Put(content.offset_);
  Bytes(content.buffer_.data(), size_t(content.offset_));
  return content.offset_;
}

int32_t BeitWriter::Bytes(const void* bytes, size_t size) {
  Room(int64_t(size));
  // An empty source may have a null pointer, which memcpy must not get.
  if (size > 0) std::memcpy(buffer_.data() + offset_, bytes, size);
  offset_ += int32_t(size);
  return int32_t(size);
}

void BeitWriter::FailFlushed() { throw BeitError("Flush読んだ後で書こうとするバカ発見"); }
void BeitWriter::FailAbsent() { throw BeitError("Beitに書く値がない"); }

}
