#pragma once

// The lines of a drive file, with those of the files that it includes in their places.
//
//   include win.steps 3    the lines of that file; in them $1 stands for the first word after its name
//   start ミナト            a word that is no command includes start.steps in the same way
//   2: tap "OK"            a line, or an included file, for the second player
//
// A file is looked for beside the one that names it, then in the folder above that.

#include <functional>
#include <string>
#include <vector>

#include "engine/Drive/DriveLine.h"

namespace engine {

struct DriveStep {
  // "start.drive:7", with the lines that included it in front.
  std::string place;
  int player = 1;
  DriveLine line;
};

// Throws DriveFailure with the place, the line and the reason, for the first line that can't be understood.
std::vector<DriveStep> ReadDriveScript(const std::string& text, const std::string& file,
                                       const std::function<bool(const DriveLine&)>& isCommand);

}
