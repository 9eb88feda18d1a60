// pack: makes what the game reads from the texts in content/.
//
//   pack [--content DIR] [--to DIR] [--today 2026-04-01]
//
// Without options it packs ./content into the folder "content" beside the program, as the world is today.
// Its commands for any other folder are in folders/Commands.h.

#include <cstdio>
#include <iostream>

#include <unistd.h>

#include "base/Clock.h"
#include "tools/pack/Packer.h"
#include "tools/pack/folders/Commands.h"

int main(int count, char** arguments) {
  std::vector<std::string> words(arguments + 1, arguments + count);
  if (pack::IsFolderCommand(words))
    return pack::RunFolderCommand(words, {std::cout, std::cerr, isatty(STDERR_FILENO) != 0});

  namespace fs = std::filesystem;
  fs::path content = "content", target = fs::read_symlink("/proc/self/exe").parent_path() / "content";
  auto today = base::Clock::UtcNow();
  try {
    for (int i = 1; i < count; i += 2) {
      std::string_view option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
      int year = 0, month = 0, day = 0;
      if (option == "--content" && !value.empty()) {
        content = value;
      } else if (option == "--to" && !value.empty()) {
        target = value;
      } else if (option == "--today" && std::sscanf(value.data(), "%d-%d-%d", &year, &month, &day) == 3) {
        today = base::DateTime(year, month, day);
      } else {
        std::cerr << "usage: pack [--content DIR] [--to DIR] [--today 2026-04-01]\n" << pack::FolderUsage;
        return 2;
      }
    }
    pack::Problems problems;
    pack::Packer packer(content, today, problems);
    for (auto& problem : problems) std::cerr << problem.Text() << '\n';
    if (!problems.empty()) return 1;

    pack::Cache cache(pack::Cache::UsualFolder());
    bool isWatched = isatty(STDERR_FILENO);
    packer.Pack(target, cache, [&](std::size_t done, std::size_t all) {
      if (isWatched) std::cerr << "\rPacking the game's content: " << done << " of " << all << std::flush;
    });
    if (isWatched) std::cerr << "\r\033[K";
    cache.RemoveOld();
  } catch (const std::exception& error) {
    std::cerr << "pack: " << error.what() << '\n';
    return 1;
  }
}
