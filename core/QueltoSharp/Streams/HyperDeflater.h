#pragma once

#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

namespace QueltoSharp {

using native::COMPRESSION_FORMAT;

// Compress and decompress a whole stream into another, a piece at a time. Both streams are disposed, whatever
// happens.
class HyperDeflater {
public:
  static native::QLT_RESULT Deflate(COMPRESSION_FORMAT format, base::Stream& input, base::Stream& output);

private:
  struct NativeMethods {
    STUB(QltDeflateSream)
  };
};

class HyperInflater {
public:
  static native::QLT_RESULT Inflate(COMPRESSION_FORMAT format, base::Stream& input, base::Stream& output);

private:
  struct NativeMethods {
    STUB(QltInflateSream)
  };
};

}
