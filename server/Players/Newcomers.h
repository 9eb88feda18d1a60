#pragma once

#include <atomic>

namespace server {

// How accounts begin that are made from now on.
struct Newcomers {
  // As players who have finished the tutorial; plays order this to start in the middle of the game.
  std::atomic<bool> skipTutorial = false;
};

}
