#pragma once

// Data kept in picture files under a tag and a version. The save files are such pictures.

#include <memory>
#include <span>

#include "base/Text.h"
#include "core/QueltoSharp/HyperQueltoStream.h"
#include "core/QueltoSharp/Stub.h"

namespace QueltoSharp {

using native::PngResult;

struct PngInfo {
  base::Text Tag;
  int32_t Version = 0;
  int32_t Compression = 1;
};

class PngWriter {
public:
  // A native stream stays open, any other one is disposed. The result's bit 31 tells a failure.
  static PngResult Write(const PngInfo& info, std::span<const uint8_t> data, base::Stream& stream);

private:
  struct NativeMethods {
    STUB(QltCreatePNG)
  };
};

class PngReader {
public:
  // Both dispose the streams that they are given. The first returns the result, the second throws
  // QueltoTowerMansionException with it: "0x80008000(VERSION_UNMATCH)".
  static PngResult Read(const PngInfo& info, base::Stream& inputStream, base::Stream& destStream);
  static base::List<uint8_t> Read(const PngInfo& info, base::Stream& inputStream);

private:
  struct NativeMethods {
    STUB(QltReadPNG)
  };
};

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
  // Once; FAILED when there was nothing to commit or the file isn't whole.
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

  native::ApngWriter* obzekt_;
  std::unique_ptr<HyperQueltoStream> outStream_;
  bool finalized_ = false;
};

}
