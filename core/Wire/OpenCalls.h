#pragma once

// Counts the service calls that still wait for their answer, over all connections. Tests wait on it, since
// many calls show no loading overlay.

#include <atomic>

namespace Vorn {

// Goes down only after the call's task has its result.
inline std::atomic<int> OpenCalls = 0;

}
