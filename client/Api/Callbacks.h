#pragma once

// The facades here are routines over one call to the server each. They put the answer into the cache and then
// call `callback`, which may be null. When the call fails, its dialog has been shown and `errorCallback`
// runs, which must be given.

#include <functional>

namespace Vorn {

template <class T> using Callback = std::function<void(const T&)>;
using ErrorCallback = std::function<void()>;

}
