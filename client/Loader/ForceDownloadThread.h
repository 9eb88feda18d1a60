#pragma once

#include "base/Task.h"
#include "client/Loader/BackgroundDownloadInfo.h"

namespace Vorn {

// Fetches one file past all queues, for a caller that waits. The full download pauses meanwhile. Whatever
// becomes of it, the task ends; the caller then looks whether the file has come.
struct ForceDownloadThread {
  static base::Task<> Execute(BackgroundDownloadJob info);
};

}
