/*
 * Holds the shared loops over a Stream's single reads and writes, the stream over memory, and the
 * entry functions that take a stream by pointer. The loops depend on what a read answers: the
 * number of bytes, 0 at the end, a negative number for a failure. The entry functions answer a
 * null stream themselves, so the methods behind them run only on a real one.
 */
#include "native/streams/Stream.h"

#include <algorithm>
#include <cstring>
#include <limits>

#include "native/Try.h"
#include "native/api/Entries.h"

namespace native {
namespace {

bool IsArray(const uint8_t* bytes, int32_t size, int32_t count) {
  return size >= 0 && count >= 0 && (bytes || size == 0 || count == 0);
}

}

int64_t Stream::ReadFully(uint8_t* buffer, int64_t count) {
  int64_t done = 0;
  while (done < count) {
    int64_t step = Read(buffer + done, count - done);
    // A failure wins over bytes already read, so a count below the one asked for means the end.
    if (step < 0) return step;
    if (step == 0) break;
    done += step;
  }
  return done;
}

bool Stream::WriteFully(const uint8_t* bytes, int64_t count) {
  while (count > 0) {
    int64_t step = Write(bytes, count);
    // A 0 counts as a failure too, or the loop might never end.
    if (step <= 0) return false;
    bytes += step, count -= step;
  }
  return true;
}

bool Stream::CopyTo(Stream& output) {
  std::vector<uint8_t> piece(64 * 1024);
  while (true) {
    int64_t count = Read(piece.data(), int64_t(piece.size()));
    if (count <= 0) return count == 0;
    if (!output.WriteFully(piece.data(), count)) return false;
  }
}

int64_t MemoryStream::Read(uint8_t* buffer, int64_t count) {
  // After a Seek the position may lie beyond the end, and the clamp turns that negative rest into
  // 0. `count` must not be negative, as clamp needs its bounds in order.
  count = std::clamp<int64_t>(Length() - position_, 0, count);
  if (count > 0) std::memcpy(buffer, bytes_.data() + position_, size_t(count));
  position_ += count;
  return count;
}

int64_t MemoryStream::Seek(int64_t offset, SEEK_ORIGIN origin) {
  int64_t from = origin == SEEK_ORIGIN::END ? Length() : origin == SEEK_ORIGIN::CURRENT ? position_ : 0;
  // `from` is never negative, so neither bound overflows. In 10 bytes, END with -3 gives 7, while
  // -11 gives -1 and leaves the position alone.
  if (offset < -from || offset > std::numeric_limits<int64_t>::max() - from) return -1;
  return position_ = from + offset;
}

bool ReadToEnd(Stream& stream, int64_t step, std::vector<uint8_t>& bytes) {
  // A length told beforehand saves copies, but only as a hint: what is read decides.
  constexpr int64_t MostHint = 64 << 20;
  int64_t rest = stream.CanSeek() ? stream.Length() - stream.Position() : 0;
  // The byte more is for the read that finds the end.
  bytes.reserve(size_t(std::clamp<int64_t>(rest, 0, MostHint)) + 1);
  while (true) {
    size_t used = bytes.size();
    auto room = int64_t(bytes.capacity() - used);
    // Spare capacity is used up before the vector grows. With 100 bytes to come, 101 reserved and
    // a step of 64, the reads ask for 64, then 37, which brings 36, then 1, which finds the end
    // without a new allocation.
    int64_t wanted = room > 0 ? std::min(room, step) : step;
    bytes.resize(used + size_t(wanted));
    int64_t count = stream.Read(bytes.data() + used, wanted);
    bytes.resize(used + size_t(std::max<int64_t>(count, 0)));
    if (count <= 0) return count == 0;
  }
}

void KomStreamDispose(Stream* stream) { delete stream; }
void KomStreamClose(Stream* stream) {
  if (stream) stream->Close();
}

// For streams over an archive's record, and for copies of one.
void* QltWaveFormReaderCloseStream(Stream* stream) {
  KomStreamClose(stream);
  return nullptr;
}

int64_t KomStreamRead(Stream* stream, uint8_t* buffer, int32_t size, int32_t count) {
  if (!stream || !IsArray(buffer, size, count)) return -1;
  // The product is made in 64 bits, as 65536 times 65536 is too much for 32. The answer counts
  // bytes, not elements.
  return Try<int64_t>(-1, [&] { return stream->Read(buffer, int64_t(size) * count); });
}

int64_t KomStreamWrite(Stream* stream, const uint8_t* bytes, int32_t size, int32_t count) {
  if (!stream || !IsArray(bytes, size, count)) return -1;
  return Try<int64_t>(-1, [&] { return stream->Write(bytes, int64_t(size) * count); });
}

void KomStreamFlush(Stream* stream) {
  if (stream) stream->Flush();
}
int64_t KomStreamSeek(Stream* stream, int64_t offset, SEEK_ORIGIN origin) {
  return stream ? stream->Seek(offset, origin) : -1;
}
int64_t KomStreamPosition(Stream* stream) { return stream ? stream->Position() : -1; }
int64_t KomStreamLength(Stream* stream) { return stream ? stream->Length() : -1; }
bool KomStreamCanRead(const Stream* stream) { return stream && stream->CanRead(); }
bool KomStreamCanWrite(const Stream* stream) { return stream && stream->CanWrite(); }
bool KomStreamCanSeek(const Stream* stream) { return stream && stream->CanSeek(); }

Stream* SuperQueltoBufferStream_FromStream(Stream* source, int32_t bufferSize) {
  // With a size of 0 the reads would ask for nothing, and that would pass for the end of the
  // source.
  if (!source || bufferSize < 1) return nullptr;
  // The copy starts at the source's current position and doesn't need the source afterwards.
  return Try<Stream*>(nullptr, [&]() -> Stream* {
    std::vector<uint8_t> bytes;
    return ReadToEnd(*source, bufferSize, bytes) ? new MemoryStream(std::move(bytes)) : nullptr;
  });
}

}
