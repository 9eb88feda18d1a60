#pragma once

#include <functional>

namespace Vorn {

// What the tutorial needs from modules that stand higher. client/App fills this in at the start.
struct UiHooks {
  // The overlay that tells that the game is busy goes.
  std::function<void()> CloseLoading = [] {};
  // Forgets the way back and returns to the title.
  std::function<void()> ToTitle = [] {};

  static UiHooks& Get() {
    static UiHooks hooks;
    return hooks;
  }
};

}
