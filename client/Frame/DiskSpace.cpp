#include "client/Frame/DiskSpace.h"

#include <algorithm>
#include <system_error>

#include "base/Home.h"
#include "client/Loader/DownloadResourceManager.h"

namespace Vorn {

namespace {

// No less than the largest file that the game downloads: a failed download has given its room back by now.
std::size_t TrialSize() {
  // The list of files may not have come yet.
  int64_t size = 4 << 20;
  for (auto resources = DownloadResourceManager::DownloadResources(); auto& resource : *resources) {
    size = std::max(size, resource.size);
  }
  return std::size_t(size);
}

}

base::Task<bool> DiskSpace::IsUsedUp() {
  return base::Run([] {
    try {
      auto trial = base::Home::Path("space.trial");
      base::ReplaceFile(trial, std::string(TrialSize(), '\0'));
      std::filesystem::remove(trial);
      return false;
    } catch (const std::system_error& error) {
      int code = error.code().value();
      return code == ENOSPC || code == EDQUOT || code == EFBIG;
    }
  });
}

}
