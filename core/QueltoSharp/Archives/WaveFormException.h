#pragma once

#include <stdexcept>

#include "native/api/WaveForm.h"

namespace QueltoSharp {

using native::ViolentQueltoStreamError;
using native::WAVEFORM_RECORD_FLAG;
using native::WaveFormReaderResult;

// A record archive, one of its streams, or a box container failed. The message names the result.
struct WaveFormException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

}
