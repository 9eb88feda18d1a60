#pragma once

// Fills the game tables from the downloaded archive, on a worker. It happens once at a time: whoever wants
// the archive's file, or begins anew, waits for the load that is under way.

#include <string>

#include "base/Task.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class MasterDataLoad {
public:
  // After the load under way, if there is one. An archive that can't be opened, or holds a bad table, is
  // deleted, so that it is downloaded again.
  static void Begin(std::string archive);
  static bool IsRunning() { return !load_.IsEmpty() && !load_.IsDone(); }
  // Waits for the end, and tells whether the tables are filled.
  static engine::Routine<bool> Wait();

private:
  static inline base::Task<bool> load_;
};

}
