/*
 * Loads the directory of a Nar archive through a native reader, then reads single records or scans
 * the whole archive. Open fills records_, and Read takes the size and native index of a record
 * from there, so it finds nothing before a successful Open. Failed results are returned by Open
 * and the scans, but thrown by Read.
 */
#include "core/QueltoSharp/Archives/NarReader.h"

#include <limits>
#include <utility>

#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Library.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace QueltoSharp {
namespace {

// Smaller records aren't worth reading twice.
constexpr int64_t CheckedFrom = 1024 * 1024;

void Require(NAR_READER_RESULT result) {
  if (native::Failed(result)) throw base::IOException(FlagsText(result));
}

NAR_READER_RESULT WithHandle(base::Stream& stream, auto&& scan) {
  // A native stream already has a handle; any other gets an adapter for this one call.
  if (auto* file = dynamic_cast<UltraQueltoStream*>(&stream)) return scan(file->Obzekt());
  HyperQueltoStream adapter(stream);
  auto result = scan(adapter.Obzekt());
  adapter.Dispose();
  return result;
}

}

NAR_READER_RESULT NarReader::Open(const HyperQueltoBlockIO& blockIO) {
  auto result = NativeMethods::NarReaderOpen(obzekt_, blockIO.Obzekt(), nullptr);
  if (native::Failed(result)) return result;
  // The old list is dropped only once the native open has succeeded.
  records_.clear();
  auto count = int32_t(NativeMethods::NarReaderGetRecordCount(obzekt_));
  for (int32_t i = 0; i < count; ++i) {
    auto* record = NativeMethods::NarReaderGetRecord(obzekt_, i);
    if (!record) throw QueltoTowerMansionException(std::to_string(i) + "レコード目で読み取り失敗");
    records_.push_back({*record, i});
  }
  return NAR_READER_RESULT::OK;
}

base::List<uint8_t> NarReader::Read(const HyperQueltoBlockIO& blockIO, int32_t index) {
  auto& record = records_.at(std::size_t(index));
  // The size is passed on as an int32_t, so one that doesn't fit is refused before the cast.
  if (record.Size < 0 || record.Size > std::numeric_limits<int32_t>::max())
    Require(NAR_READER_RESULT::RECORD_FAILED);
  // With null there is no target, only the result. A record of 1048576 bytes is read once; one
  // byte more, and this runs twice.
  auto readInto = [&](uint8_t* bytes) {
    Require(
        NativeMethods::NarReaderRead(obzekt_, blockIO.Obzekt(), record.Index, bytes, int32_t(record.Size)));
  };
  // A large record is checked before it gets its memory: the directory may claim more than there is.
  if (record.Size > CheckedFrom) readInto(nullptr);
  auto buffer = base::List<uint8_t>::Empty();
  buffer.resize(std::size_t(record.Size));
  readInto(buffer.data());
  return buffer;
}

NAR_READER_RESULT NarReader::ScanDataBlock(base::Stream& stream) {
  return WithHandle(stream,
                    [&](auto* archive) { return NativeMethods::NarReaderScanDataBlock(obzekt_, archive); });
}
NAR_READER_RESULT NarReader::ScanDataBlockDirect(base::Stream& stream) {
  return WithHandle(stream,
                    [](auto* archive) { return NativeMethods::NarReaderScanDataBlockDirect(archive); });
}

void NarReader::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::NarReaderDispose(obzekt);
}

}
