#pragma once

#include "client/Api/Callbacks.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class TutorialApi {
public:
  // The player is no beginner any more, which the cached header then says too.
  static engine::Routine<> FinishTutorial(std::function<void()> callback, ErrorCallback errorCallback);
};

}
