// Several records in one picture file. Viewers see a single pixel; each record is a chunk "vkRd" behind it,
// and the last chunk, "vkDr", lists them all as QLT_APNG_RECORDs, with offsets from the file's beginning.

#include <memory>
#include <optional>
#include <vector>

#define XXH_INLINE_ALL
#include <xxhash.h>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/pictures/PngFile.h"

namespace native {
namespace {

// Length and name stand before a chunk's data.
constexpr int64_t ChunkHead = 8;

class RecordFile : PngFile {
public:
  explicit RecordFile(Stream& output) : PngFile(output, true) {}

  bool Begin() {
    static uint8_t pixel = 0;
    return Guard([&] {
      png_set_IHDR(png_, info_, 1, 1, 8, PNG_COLOR_TYPE_GRAY, PNG_INTERLACE_NONE,
                   PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
      png_write_info(png_, info_);
      png_write_row(png_, &pixel);
    });
  }
  bool Add(const char (&name)[5], const void* bytes, size_t length, int64_t* offset = nullptr) {
    if (offset) *offset = Written() + ChunkHead;
    return Guard([&] {
      png_write_chunk(png_, reinterpret_cast<png_const_bytep>(name), static_cast<png_const_bytep>(bytes),
                      length);
    });
  }
  bool End() {
    return Guard([&] {
      png_write_end(png_, nullptr);
      FlushStream();
    });
  }
};

}

class ApngWriter {
public:
  std::vector<QLT_APNG_RECORD> records;
  size_t next = 0;
  std::optional<RecordFile> file;
  // After a failed write the rest would only hide it.
  bool isWhole = true;
};

ApngWriter* QltApngCreate() {
  return Try<ApngWriter*>(nullptr, [] { return new ApngWriter; });
}
void QltApngDispose(ApngWriter* writer) { delete writer; }

// Also after the start, as long as the records are written in this order.
void QltApngAddRecord(ApngWriter* writer, const QLT_APNG_RECORD* record) {
  if (!writer || !record) return;
  writer->isWhole &= Try(false, [&] { return writer->records.push_back(*record), true; });
}

void QltApngBeginTransaction(ApngWriter* writer, Stream* output) {
  if (!writer || !output || writer->file) return;
  writer->isWhole &= Try(false, [&] { return writer->file.emplace(*output).Begin(); });
}

PngResult QltApngWriteRecord(ApngWriter* writer, const uint8_t* bytes, int32_t length) {
  if (!writer || !writer->file || !writer->isWhole || writer->next == writer->records.size() || length < 0 ||
      (!bytes && length > 0)) {
    return PngResult::FAILED;
  }
  auto& record = writer->records[writer->next];
  record.Length = length;
  writer->isWhole = writer->file->Add("vkRd", bytes, size_t(length), &record.Offset);
  if (!writer->isWhole) return PngResult::FAILED;
  ++writer->next;
  return PngResult::OK;
}

// What was declared but never written is missing in the file, and in its list.
PngResult QltApngCommitTransaction(ApngWriter* writer) {
  if (!writer || !writer->file) return PngResult::FAILED;
  bool done = writer->isWhole &&
              writer->file->Add("vkDr", writer->records.data(), writer->next * sizeof(QLT_APNG_RECORD)) &&
              writer->file->End();
  writer->isWhole = false;
  return done ? PngResult::OK : PngResult::FAILED;
}

uint32_t QltApngCalcHash(const uint8_t* bytes, int32_t length) {
  return length < 0 || (!bytes && length > 0) ? 0 : XXH32(bytes, size_t(length), 0);
}

}
