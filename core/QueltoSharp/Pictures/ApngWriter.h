#pragma once

#include <memory>
#include <span>

#include "core/QueltoSharp/Pictures/Png.h"

namespace QueltoSharp {

// Writes several named records into one picture file: declared first, then written in that order.
class ApngWriter {
public:
  ApngWriter();
  // Commits when nobody did.
  ~ApngWriter();
  ApngWriter(const ApngWriter&) = delete;

  void AddRecord(const base::Text& name);
  // The stream goes with the writer.
  void Start(std::shared_ptr<base::Stream> stream);
  // FAILED when nothing was written.
  PngResult WriteRecord(std::span<const uint8_t> data);
  // Once; FAILED when there was nothing to commit or the file isn't whole. Throws what the stream threw while
  // it was flushed.
  PngResult Finish();
  void Dispose();

private:
  struct NativeMethods {
    STUB(QltApngCreate)
    STUB(QltApngDispose)
    STUB(QltApngAddRecord)
    STUB(QltApngBeginTransaction)
    STUB(QltApngWriteRecord)
    STUB(QltApngCommitTransaction)
    STUB(QltApngCalcHash)
  };

  PngResult Commit();

  native::ApngWriter* obzekt_;
  std::unique_ptr<HyperQueltoStream> outStream_;
  bool finalized_ = false;
};

}
