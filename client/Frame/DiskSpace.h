#pragma once

#include "base/Task.h"

namespace Vorn {

// Tells a full disk from a bad connection, after a download has failed.
struct DiskSpace {
  static constexpr const char* Message = "データを保存できませんでした。\n端末の空き容量が足りません。";

  // Tries to write a large file into the home folder. What the system reports as free knows nothing of quotas
  // and limits.
  static base::Task<bool> IsUsedUp();
};

}
