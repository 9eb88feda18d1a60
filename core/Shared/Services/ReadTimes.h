#pragma once

#include "core/Shared/WireTypes.h"

namespace VORN {

// When the player last read each conversation, by the partner's user id or the circle's id. Only the device
// knows, so it tells the server, which counts what came later.
using ReadTimes = Dictionary<int64_t, DateTimeOffset>;

}
