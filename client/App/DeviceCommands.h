#pragma once

// The commands of drive files that concern the device around the game. Files are named from the home folder.
//
//   file write NAME "text"   file remove NAME
//   wait file NAME "text" [TIMES]  until it holds that text so often
//   expect file NAME ["text"]      it is there, and holds that text
//   expect no file NAME ["text"]   it is not there, or doesn't hold that text
//   disk full   disk free          nothing can be written in between, not even a picture
//   focus lost   focus back        another window comes to the front, and goes
//   paste                          types what has been copied
//   note memory   expect memory PERCENT   the game holds at most so many percent more than when it was noted
//   expect address "text"          the last address that the game has opened begins like this

#include "engine/Drive/Drive.h"

namespace Vorn {

void AddDeviceCommands(engine::Drive& drive, engine::Window& window);

}
