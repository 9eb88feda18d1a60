/*
 * Builds an archive in the output stream: header, directory, then the contents one after another.
 * The directory has a fixed room that is settled before the start, because the first content
 * begins right behind it. Each write appends content and keeps its entry in memory; the commit
 * goes back to fill in directory and header, so the output must be able to seek. The phase decides
 * which calls are accepted, and the free functions at the end put null checks in front of the
 * class.
 */
#include <zlib.h>

#include <algorithm>
#include <unordered_set>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/archives/Nar.h"
#include "native/streams/Stream.h"

namespace native {

using NarWriterResult = NAR_WRITER_RESULT;

// First room is made for the directory, then the transaction starts, then records come, then it is committed.
// Until then the archive has no header and can't be opened.
class NarWriter {
public:
  explicit NarWriter(Stream& output) : output_(output) {}

  NarWriterResult Allocate(int32_t count);
  NarWriterResult Start();
  NarWriterResult Write(const QLT_NAR_WRITE_REQUEST& request, Stream& input);
  NarWriterResult Commit();

private:
  enum class Phase { New, Started, Committed };

  // Counts the whole room, used or not: with room for 3 and one record written, the contents still
  // begin behind three entries.
  int64_t FirstRecord() const { return int64_t(sizeof(NarHeader) + room_ * sizeof(NAR_RECORD)); }
  // Places count from where the archive begins in the output, so it may stand behind other data.
  bool GoTo(int64_t place) { return output_.Seek(begin_ + place, SEEK_ORIGIN::BEGIN) == begin_ + place; }

  Stream& output_;
  Phase phase_ = Phase::New;
  int64_t begin_ = 0;
  size_t room_ = 0;
  std::vector<NAR_RECORD> records_;
  std::unordered_set<uint64_t> names_;
};

namespace {

// Counts and sums up what is read through it.
class MeasuredStream : public Stream {
public:
  explicit MeasuredStream(Stream& source) : source_(source) {}

  int64_t Read(uint8_t* buffer, int64_t count) override {
    int64_t done = source_.Read(buffer, count);
    // The sum runs on from one read to the next, over the content as it was before packing. Failed
    // and empty reads leave both numbers alone.
    if (done > 0) size += done, sum = crc32_z(sum, buffer, size_t(done));
    return done;
  }

  int64_t size = 0;
  uLong sum = 0;

private:
  Stream& source_;
};

}

// Calls add up: 2 and then 3 make room for 5. After the start the room is fixed, since a larger
// one would move the place of the first content.
NarWriterResult NarWriter::Allocate(int32_t count) {
  if (phase_ != Phase::New) return NarWriterResult::HEADER_CLOSED;
  if (count < 0) return NarWriterResult::FAILED;
  room_ += size_t(count);
  return NarWriterResult::OK;
}

NarWriterResult NarWriter::Start() {
  if (phase_ != Phase::New) return NarWriterResult::HEADER_CLOSED;
  begin_ = output_.Position();
  NarHeader blank{};
  // The blank header holds the place that the commit fills in later.
  if (begin_ < 0 || !output_.WriteFully(reinterpret_cast<uint8_t*>(&blank), sizeof blank))
    return NarWriterResult::FAILED;
  phase_ = Phase::Started;
  return NarWriterResult::OK;
}

NarWriterResult NarWriter::Write(const QLT_NAR_WRITE_REQUEST& request, Stream& input) {
  if (phase_ != Phase::Started) return NarWriterResult::TRANSACTION_NOT_STARTED;
  if (!request.Name) return NarWriterResult::NAME_INVALID;
  if (names_.contains(request.Name)) return NarWriterResult::NAME_DUPLICATE;
  // One entry more would make the directory run into the first content.
  if (records_.size() == room_) return NarWriterResult::RECORD_OVERFLOW;
  std::optional<COMPRESSION_FORMAT> format;
  if (!NarFormat(request.Flags, format)) return NarWriterResult::FAILED;

  // A record that failed halfway is written over by the next one.
  int64_t place = records_.empty() ? FirstRecord() : records_.back().Offset + records_.back().DeflatedSize;
  // Seeks each time, as a failed write may have left the output anywhere behind the last good
  // record.
  if (!GoTo(place)) return NarWriterResult::FAILED;
  MeasuredStream content(input);
  // Both ways read the input through the measuring stream, which gives size and sum without a
  // second pass.
  bool isWritten = format ? !Failed(QltDeflateSream(*format, &content, &output_)) : content.CopyTo(output_);
  // The packed size is known only from how far the output has moved: from place 500 to 620 makes
  // 120. An empty content may leave it where it was.
  int64_t end = output_.Position() - begin_;
  if (!isWritten || end < place) return NarWriterResult::FAILED;
  // Name and entry are kept only after success, so a name whose write failed can be tried again.
  names_.insert(request.Name);
  records_.push_back({.Name = request.Name,
                      .Offset = place,
                      .Size = content.size,
                      .DeflatedSize = end - place,
                      .Flags = request.Flags,
                      .CRC = uint32_t(content.sum)});
  return NarWriterResult::OK;
}

// Writes only the entries in use; the rest of the room stays between them and the first content. A
// failure leaves the phase as it was, so the commit can be called again.
NarWriterResult NarWriter::Commit() {
  if (phase_ != Phase::Started) return NarWriterResult::TRANSACTION_NOT_STARTED;
  auto header = MakeNarHeader(records_);
  auto size = int64_t(records_.size() * sizeof(NAR_RECORD));
  // The header comes last: it says that all the rest is there.
  if (!GoTo(sizeof header) || !output_.WriteFully(reinterpret_cast<uint8_t*>(records_.data()), size) ||
      !GoTo(0) || !output_.WriteFully(reinterpret_cast<uint8_t*>(&header), sizeof header)) {
    return NarWriterResult::FAILED;
  }
  output_.Flush();
  phase_ = Phase::Committed;
  return NarWriterResult::OK;
}

NarWriter* NarWriterCreate(Stream* output, int32_t) {
  if (!output) return nullptr;
  return Try<NarWriter*>(nullptr, [&] { return new NarWriter(*output); });
}
// The output is only referred to and stays with the caller.
void NarWriterDispose(NarWriter* writer) { delete writer; }

// Needs no guard against exceptions, as it only adds to a number.
NarWriterResult NarWriterAllocRecord(NarWriter* writer, int32_t count) {
  return writer ? writer->Allocate(count) : NarWriterResult::FAILED;
}
NarWriterResult NarWriterStartTransaction(NarWriter* writer) {
  if (!writer) return NarWriterResult::FAILED;
  return Try(NarWriterResult::FAILED, [&] { return writer->Start(); });
}
NarWriterResult NarWriterWriteRecord(NarWriter* writer, const QLT_NAR_WRITE_REQUEST* request, Stream* input) {
  if (!writer || !request || !input) return NarWriterResult::FAILED;
  return Try(NarWriterResult::FAILED, [&] { return writer->Write(*request, *input); });
}
NarWriterResult NarWriterCommitTransaction(NarWriter* writer) {
  if (!writer) return NarWriterResult::FAILED;
  return Try(NarWriterResult::FAILED, [&] { return writer->Commit(); });
}

}
