#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tools/pack/Cache.h"

namespace pack {

// Some files that are made from some sources. Jobs run side by side.
struct Job {
  // Differs whenever the files would.
  std::string key;
  std::function<PackedFiles()> make;
  // Otherwise the cache doesn't keep them: they are put together from others that it has.
  bool isKept = true;
};

// What each job makes, in the order of the jobs; `progress` is called after each, from any thread.
std::vector<PackedFiles> MakeAll(const std::vector<Job>& jobs, const Cache& cache,
                                 const std::function<void()>& progress);

// Makes a folder hold exactly the files of all jobs. Nothing is made that lies there already or in the cache;
// what has changed is replaced file by file, so that a game that is running reads old or new ones, never half
// of one.
//
// `summarise` makes one file more, which tells about all others: it gets their paths once they have been
// written.
void FillFolder(const std::filesystem::path& folder, const std::vector<Job>& jobs, const Cache& cache,
                const std::function<void(std::size_t done)>& progress,
                const std::function<PackedFile(const std::vector<std::string>& paths)>& summarise = nullptr);

}
