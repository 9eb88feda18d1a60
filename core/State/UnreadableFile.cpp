/*
 * Moves a file out of the way under a free name, and puts it back when its replacement can't be
 * written.
 */
#include "core/State/UnreadableFile.h"

#include "base/Home.h"

namespace Vorn {

namespace fs = std::filesystem;

fs::path SetAsideUnreadableFile(const fs::path& path) {
  if (!fs::exists(path)) return {};
  fs::path aside;
  // The empty path forces the first round. With -1 and -2 taken, it ends at -3.
  for (int number = 1; aside.empty() || fs::exists(aside); ++number) {
    aside = path.string() + ".unreadable-" + std::to_string(number);
  }
  fs::rename(path, aside);
  return aside;
}

void ReplaceUnreadableFile(const fs::path& path, std::string_view content) {
  auto aside = SetAsideUnreadableFile(path);
  try {
    base::ReplaceFile(path, content, true);
  } catch (...) {
    if (!aside.empty()) fs::rename(aside, path);
    throw;
  }
}

}
