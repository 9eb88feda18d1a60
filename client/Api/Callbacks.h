#pragma once

// The facades here are routines over one call to the server each. They put the answer into the cache and then
// call `callback`, which may be null. When the call fails, its dialog has been shown and `errorCallback`
// runs, which must be given.

// This is the older form; new facades return their answer (client/Net/Answer.h). Callers that still have
// callbacks use such a facade through Tell:
//
//   Start(Tell(GachaSceneApi::GetShareGachaInfo(circleId), callback, errorCallback));

#include <functional>

#include "client/Net/Answer.h"

namespace Vorn {

template <class T> using Callback = std::function<void(const T&)>;
using ErrorCallback = std::function<void()>;

template <class Answer, class Done>
engine::Routine<> Tell(engine::Routine<Answer> asking, Done callback, ErrorCallback errorCallback) {
  auto answer = co_await std::move(asking);
  if (!answer) {
    errorCallback();
  } else if constexpr (std::is_same_v<Answer, bool>) {
    callback();
  } else if constexpr (requires { answer.has_value(); }) {
    callback(*answer);
  } else {
    callback(answer);
  }
}

}
