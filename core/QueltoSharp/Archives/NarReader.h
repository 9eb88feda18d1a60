#pragma once

// Reads a Nar archive. The reader holds only the directory; the archive is handed in again with every read.

#include <vector>

#include "base/Text.h"
#include "core/QueltoSharp/Streams/HyperQueltoBlockIO.h"

namespace QueltoSharp {

using native::NAR_READER_RESULT;

struct NarRecord : native::NAR_RECORD {
  int32_t Index = -1;
};

class NarReader {
public:
  NarReader() : obzekt_(NativeMethods::NarReaderCreate()) {}
  ~NarReader() { Dispose(); }
  NarReader(const NarReader&) = delete;

  // Records stay what they were when it fails.
  NAR_READER_RESULT Open(const HyperQueltoBlockIO& blockIO);
  const std::vector<NarRecord>& Records() const { return records_; }
  uint32_t RecordCount() const { return uint32_t(records_.size()); }

  // The whole record. Throws std::out_of_range for an index that isn't there, and an IOException with the
  // result's name when the record can't be read: RECORD_FAILED for a cut archive, FILE_CORRUPTED for a
  // damaged one.
  base::List<uint8_t> Read(const HyperQueltoBlockIO& blockIO, int32_t index);

  // Read every record of the archive. The stream is disposed, unless it is an UltraQueltoStream. The first
  // needs an open reader.
  NAR_READER_RESULT ScanDataBlock(base::Stream& stream);
  static NAR_READER_RESULT ScanDataBlockDirect(base::Stream& stream);

  native::NarReader* Obzekt() const { return obzekt_; }
  void Dispose();

private:
  struct NativeMethods {
    STUB(NarReaderCreate)
    STUB(NarReaderDispose)
    STUB(NarReaderOpen)
    STUB(NarReaderGetRecordCount)
    STUB(NarReaderGetRecord)
    STUB(NarReaderRead)
    STUB(NarReaderScanDataBlock)
    STUB(NarReaderScanDataBlockDirect)
  };

  native::NarReader* obzekt_;
  std::vector<NarRecord> records_;
};

}
