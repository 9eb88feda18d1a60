#pragma once

#include <cstddef>
#include <cstdint>

#include "core/Shared/WireTypes.h"

namespace VORN {

// Spreads ids in a way that differs from run to run. Maps come from players, and one with 200,000 ids chosen
// to share a bucket kept the server busy for twelve seconds.
struct SecretHash {
  size_t operator()(int64_t id) const;
};

// When the player last read each conversation, by the partner's user id or the circle's id. Only the device
// knows, so it tells the server, which counts what came later.
using ReadTimes = Dictionary<int64_t, DateTimeOffset, SecretHash>;

}
