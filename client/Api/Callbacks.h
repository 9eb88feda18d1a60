#pragma once

// The facades here are routines over one call to the server each: they keep what the answer says and then
// call back, or call `errorCallback`, when the player has already read why it failed. A success may go
// unheard, a failure may not.

#include <functional>

namespace Vorn {

template <class T> using Callback = std::function<void(const T&)>;
using ErrorCallback = std::function<void()>;

}
