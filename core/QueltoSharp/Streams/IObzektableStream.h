#pragma once

// A stream that has a handle in the native library can be handed over as it is; any other one needs an
// adapter.

#include <stdexcept>

#include "base/Stream.h"
#include "native/api/Streams.h"

namespace QueltoSharp {

using native::FILE_MODE;
using native::SEEK_ORIGIN;

class IObzektableStream {
public:
  virtual ~IObzektableStream() = default;
  virtual native::Stream* Obzekt() const = 0;
};

struct InvalidCastException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct StreamExtension {
  static bool IsObzektable(const base::Stream* stream) {
    return dynamic_cast<const IObzektableStream*>(stream);
  }
  // Throws InvalidCastException for another stream.
  static IObzektableStream& ToObzektable(base::Stream* stream);
  static native::Stream* GetRawObzekt(base::Stream* stream) { return ToObzektable(stream).Obzekt(); }
};

}
