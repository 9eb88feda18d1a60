#include "core/State/UnreadableFile.h"

#include "base/Home.h"

namespace Vorn {

namespace fs = std::filesystem;

void ReplaceUnreadableFile(const fs::path& path, std::string_view content) {
  if (!fs::exists(path)) return base::ReplaceFile(path, content, true);
  fs::path aside;
  for (int number = 1; aside.empty() || fs::exists(aside); ++number) {
    aside = path.string() + ".unreadable-" + std::to_string(number);
  }
  fs::rename(path, aside);
  try {
    base::ReplaceFile(path, content, true);
  } catch (...) {
    fs::rename(aside, path);
    throw;
  }
}

}
