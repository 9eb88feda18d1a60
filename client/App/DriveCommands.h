#pragma once

// The commands of drive files that concern the game as a whole: its scenes, its server, its clock, its life.
//
//   wait scene NAME [SECONDS]   expect scene NAME   that scene can be touched: no cover, no circles over it
//   wait circles [SECONDS]      the circles lie over the scene
//   wait login STEP             the title's login has come as far as this LoginChain::State, or further
//   scene NAME                  closes the circles and goes to that scene, with its preloads and without
//                               bridge data
//   leave for scene NAME        the same, but doesn't wait until it stands: its preloads may be meant to fail
//   double tap NAME             the first click opens a question, the second one falls on its yes
//   find home                   presses what leads out of screens and dialogs until home stands (WayHome.h)
//   skip downloads              from now on home doesn't offer to download all files
//   speed N                     the clocks of all players and the server run N times as fast
//   later HOURS                 their calendars move on
//   seed N                      fixes chance in this program and in the server
//   server stop   server kill   server start       it ends in order, it dies at once, it comes back
//   server ORDER                orders: server/Orders/Register.cpp, and each subject's own
//   pause SECONDS               the game lies in the background
//   kill [OPTIONS]              it dies at once and starts again, with these options too
//   quit                        the player closes the window, which ends the play

#include <functional>
#include <string>
#include <vector>

#include "base/Time.h"
#include "engine/Drive/Drive.h"

namespace Vorn {

struct DriveActions {
  // No frame runs for so long, as when the player looks at something else.
  std::function<void(base::TimeSpan)> goAway;
  // Ends the program at once, as a kill does, and starts it again at the next line. Doesn't return.
  std::function<void(const std::vector<std::string>& moreOptions)> startAnew;
};

void AddDriveCommands(engine::Drive& drive, engine::Window& window, DriveActions actions);
// The server that a drive has started ends with it.
void StopOwnServer();

}
