#pragma once

// Commands for drive files that a module brings along, from its Register.cpp:
//
//   ModuleCommands::Register("tap zone", [](engine::Drive& drive, engine::DriveLine line) {
//     return drive.Touch(PointOfZone(line.Number(0), line.Number(1)));
//   });

#include "engine/Drive/Drive.h"

namespace Vorn {

struct ModuleCommands {
  using Command = std::function<engine::Routine<>(engine::Drive& drive, engine::DriveLine line)>;

  static void Register(const std::string& words, Command run);
  static void AddTo(engine::Drive& drive);
};

}
