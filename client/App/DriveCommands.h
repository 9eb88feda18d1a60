#pragma once

// The commands of drive files that concern the game as a whole: its scenes, its server, its clock, its life.

#include <functional>

#include "base/Time.h"
#include "engine/Drive/Drive.h"

namespace Vorn {

struct DriveActions {
  // No frame runs for so long, as when the player looks at something else.
  std::function<void(base::TimeSpan)> goAway;
  // Ends the program at once, as a kill does, and starts it again at the next line. Doesn't return.
  std::function<void()> startAnew;
};

void AddDriveCommands(engine::Drive& drive, engine::Window& window, DriveActions actions);
// The server that a drive has started ends with it.
void StopOwnServer();

}
