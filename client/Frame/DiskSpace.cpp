#include "client/Frame/DiskSpace.h"

#include <system_error>

#include "base/Home.h"

namespace Vorn {

namespace {
// More than the largest file that the game downloads: a failed download has given its room back by now.
constexpr std::size_t TrialSize = 4 << 20;
}

base::Task<bool> DiskSpace::IsUsedUp() {
  return base::Run([] {
    try {
      auto trial = base::Home::Path("space.trial");
      base::ReplaceFile(trial, std::string(TrialSize, '\0'));
      std::filesystem::remove(trial);
      return false;
    } catch (const std::system_error& error) {
      int code = error.code().value();
      return code == ENOSPC || code == EDQUOT || code == EFBIG;
    }
  });
}

}
