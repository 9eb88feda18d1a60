#include "core/QueltoSharp/Streams/HyperDeflater.h"

namespace QueltoSharp {
namespace {

native::QLT_RESULT Run(auto& entry, COMPRESSION_FORMAT format, base::Stream& input, base::Stream& output) {
  HyperQueltoStream from(input), to(output);
  auto result = entry(format, from.Obzekt(), to.Obzekt());
  to.Dispose();
  from.Dispose();
  return result;
}

}

native::QLT_RESULT HyperDeflater::Deflate(COMPRESSION_FORMAT format, base::Stream& input,
                                          base::Stream& output) {
  return Run(NativeMethods::QltDeflateSream, format, input, output);
}
native::QLT_RESULT HyperInflater::Inflate(COMPRESSION_FORMAT format, base::Stream& input,
                                          base::Stream& output) {
  return Run(NativeMethods::QltInflateSream, format, input, output);
}

}
