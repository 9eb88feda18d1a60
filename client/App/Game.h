#pragma once

// The running program: a window, the files that come with it, and frames, thirty a second, until the player
// closes the window or a drive file has been played.

#include <memory>

#include "base/Time.h"
#include "client/App/Options.h"
#include "engine/Draw/Window.h"
#include "engine/Drive/Drive.h"

namespace Vorn {

class Game {
public:
  // Throws engine::WindowError.
  explicit Game(const Options& options);
  ~Game();

  // What the program ends with.
  int Run();

private:
  void ReadDrive();
  void RunFrames();
  void WaitForNextFrame();

  Options options_;
  engine::Window window_;
  std::unique_ptr<engine::Drive> drive_;
  bool isRunning_ = true;
  // When the program comes back from the background; 0 while it is in front.
  base::TimeSpan awayUntil_;
  base::TimeSpan last_, next_;
};

}
