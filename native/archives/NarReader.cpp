#include <zlib.h>

#include <cstring>
#include <limits>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/archives/Nar.h"
#include "native/streams/BlockIO.h"
#include "native/streams/SectionStream.h"

namespace native {

using NarReaderResult = NAR_READER_RESULT;

// The directory of an archive. The archive is handed in with every call, so it may be closed in between.
class NarReader {
public:
  // Leaves the reader as it was when it fails.
  NarReaderResult Open(Stream& archive);
  // All of a record into `buffer`, or only checked without one. RECORD_FAILED for a cut archive,
  // FILE_CORRUPTED for a damaged one, FAILED when it can't be read.
  NarReaderResult Read(Stream& archive, const NAR_RECORD& record, uint8_t* buffer) const;
  NarReaderResult Scan(Stream& archive) const;

  const NAR_RECORD* Find(int32_t index) const {
    return index >= 0 && size_t(index) < records.size() ? &records[size_t(index)] : nullptr;
  }

  std::vector<NAR_RECORD> records;

private:
  bool isOpen_ = false;
};

namespace {

// Reads by places as a stream.
class PlacedStream : public Stream {
public:
  explicit PlacedStream(BlockIO& io) : io_(io) {}

  int64_t Read(uint8_t* buffer, int64_t count) override {
    int64_t done = io_.Read(position_, buffer, int32_t(std::min<int64_t>(count, INT32_MAX)));
    if (done > 0) position_ += done;
    return done;
  }
  int64_t Seek(int64_t offset, SEEK_ORIGIN) override { return position_ = offset; }

private:
  BlockIO& io_;
  int64_t position_ = 0;
};

// Takes what comes out of a record: counts it, sums it up, keeps it when there is a buffer. More than the
// directory promised doesn't fit.
class RecordSink : public Stream {
public:
  RecordSink(uint8_t* buffer, int64_t size) : buffer_(buffer), rest_(size) {}

  int64_t Write(const uint8_t* bytes, int64_t count) override {
    if (count > rest_) return -1;
    sum_ = crc32_z(sum_, bytes, size_t(count));
    if (buffer_ && count > 0) std::memcpy(buffer_, bytes, size_t(count)), buffer_ += count;
    rest_ -= count;
    return count;
  }
  bool IsWhole(uint32_t sum) const { return rest_ == 0 && sum_ == sum; }

private:
  uint8_t* buffer_;
  int64_t rest_;
  uLong sum_ = 0;
};

// The records lie behind the directory, one after the other. If they could share their bytes, a small file
// could ask for any amount of work.
bool IsSound(std::span<const NAR_RECORD> directory) {
  auto end = int64_t(sizeof(NarHeader) + directory.size_bytes());
  for (auto& record : directory) {
    if (record.Offset < end || record.Size < 0 || record.DeflatedSize < 0 ||
        record.DeflatedSize > std::numeric_limits<int64_t>::max() - record.Offset) {
      return false;
    }
    end = record.Offset + record.DeflatedSize;
  }
  return true;
}

}

NarReaderResult NarReader::Open(Stream& archive) {
  NarHeader header;
  if (archive.Seek(0, SEEK_ORIGIN::BEGIN) != 0 ||
      archive.ReadFully(reinterpret_cast<uint8_t*>(&header), sizeof header) != sizeof header) {
    return NarReaderResult::HEADER_FAILED;
  }
  auto expected = MakeNarHeader({});
  if (std::memcmp(header.magic, expected.magic, sizeof header.magic) != 0)
    return NarReaderResult::INCORRECT_FORMAT;
  if (header.version != expected.version) return NarReaderResult::INCORRECT_VERSION;
  if (header.recordCount > INT32_MAX) return NarReaderResult::FILE_CORRUPTED;

  // Memory grows with what is really there, whatever the header says.
  constexpr size_t Step = 1024;
  std::vector<NAR_RECORD> directory;
  while (directory.size() < header.recordCount) {
    size_t used = directory.size(), count = std::min(Step, size_t(header.recordCount) - used);
    directory.resize(used + count);
    auto size = int64_t(count * sizeof(NAR_RECORD));
    if (archive.ReadFully(reinterpret_cast<uint8_t*>(&directory[used]), size) != size)
      return NarReaderResult::HEADER_FAILED;
  }
  if (header.checksum != MakeNarHeader(directory).checksum) return NarReaderResult::FILE_CORRUPTED;
  if (!IsSound(directory)) return NarReaderResult::RECORD_FAILED;
  records = std::move(directory);
  isOpen_ = true;
  return NarReaderResult::OK;
}

NarReaderResult NarReader::Read(Stream& archive, const NAR_RECORD& record, uint8_t* buffer) const {
  std::optional<COMPRESSION_FORMAT> format;
  if (!NarFormat(record.Flags, format)) return NarReaderResult::RECORD_FAILED;
  SectionStream stored(archive, record.Offset, record.DeflatedSize);
  RecordSink content(buffer, record.Size);
  bool isRead = format ? !Failed(QltInflateSream(*format, &stored, &content)) : stored.CopyTo(content);
  if (isRead && content.IsWhole(record.CRC)) return NarReaderResult::OK;
  if (stored.IsCut()) return NarReaderResult::RECORD_FAILED;
  return stored.HasFailed() ? NarReaderResult::FAILED : NarReaderResult::FILE_CORRUPTED;
}

NarReaderResult NarReader::Scan(Stream& archive) const {
  // Without a directory there would be nothing to check, and any file would pass.
  if (!isOpen_) return NarReaderResult::FAILED;
  for (auto& record : records) {
    if (auto result = Read(archive, record, nullptr); Failed(result)) return result;
  }
  return NarReaderResult::OK;
}

NarReader* NarReaderCreate() {
  return Try<NarReader*>(nullptr, [] { return new NarReader; });
}
void NarReaderDispose(NarReader* reader) { delete reader; }

NarReaderResult NarReaderOpen(NarReader* reader, BlockIO* archive, void*) {
  if (!reader || !archive) return NarReaderResult::FAILED;
  return Try(NarReaderResult::ALLOC_FAILED, [&] {
    PlacedStream stream(*archive);
    return reader->Open(stream);
  });
}
uint32_t NarReaderGetRecordCount(const NarReader* reader) {
  return reader ? uint32_t(reader->records.size()) : 0;
}
const NAR_RECORD* NarReaderGetRecord(const NarReader* reader, int32_t index) {
  return reader ? reader->Find(index) : nullptr;
}
NarReaderResult NarReaderRead(NarReader* reader, BlockIO* archive, int32_t index, uint8_t* buffer,
                              int32_t size) {
  if (!reader || !archive) return NarReaderResult::FAILED;
  auto* record = reader->Find(index);
  if (!record) return NarReaderResult::RECORD_NOTFOUND;
  if (record->Size != size) return NarReaderResult::RECORD_FAILED;
  return Try(NarReaderResult::ALLOC_FAILED, [&] {
    PlacedStream stream(*archive);
    return reader->Read(stream, *record, buffer);
  });
}
NarReaderResult NarReaderScanDataBlock(NarReader* reader, Stream* archive) {
  if (!reader || !archive) return NarReaderResult::FAILED;
  return Try(NarReaderResult::ALLOC_FAILED, [&] { return reader->Scan(*archive); });
}
NarReaderResult NarReaderScanDataBlockDirect(Stream* archive) {
  if (!archive) return NarReaderResult::FAILED;
  return Try(NarReaderResult::ALLOC_FAILED, [&] {
    NarReader reader;
    auto result = reader.Open(*archive);
    return Failed(result) ? result : reader.Scan(*archive);
  });
}

}
