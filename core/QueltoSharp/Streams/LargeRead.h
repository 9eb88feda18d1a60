#pragma once

// Reading megabytes into new memory costs less for the bytes than for the memory: the system hands it out one
// small page at a time, unless it is asked for large ones.

#include "base/Stream.h"

namespace QueltoSharp {

// As base::ReadToEnd, but a long stream is read into large pages where the system has them.
base::List<uint8_t> ReadLarge(base::Stream& stream);

}
