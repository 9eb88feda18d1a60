#pragma once

// Data kept in picture files under a tag and a version. The save files are such pictures.

#include <span>

#include "base/Text.h"
#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

namespace QueltoSharp {

using native::PngResult;

struct PngInfo {
  // Of 64 KiB at most.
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

}
