#include "tools/pack/Job.h"

#include <atomic>
#include <map>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "base/FolderLock.h"
#include "base/Home.h"
#include "base/Task.h"

namespace pack {

namespace {

namespace fs = std::filesystem;

// The folder's own list: a line for each job with its key and the files that came of it.
constexpr std::string_view ListName = ".packed";

using FileList = std::map<std::string, std::vector<std::string>>;

FileList ReadList(const fs::path& file) {
  FileList list;
  if (!fs::exists(file)) return list;
  std::istringstream lines(base::ReadFile(file));
  for (std::string line; std::getline(lines, line);) {
    std::istringstream fields(line);
    std::string key, path;
    std::getline(fields, key, '\t');
    auto& paths = list[key];
    while (std::getline(fields, path, '\t')) paths.push_back(path);
  }
  return list;
}

// Leaves a file alone that says the same already: the folder may belong to somebody else.
void WriteNew(const fs::path& path, const std::string& content) {
  if (!fs::exists(path) || base::ReadFile(path) != content) base::ReplaceFile(path, content);
}

void WriteList(const fs::path& file, const FileList& list) {
  std::string text;
  for (auto& [key, paths] : list) text += fmt::format("{}\t{}\n", key, fmt::join(paths, "\t"));
  WriteNew(file, text);
}

// A few workers take one job after the other: pictures need memory while they are drawn.
void RunAll(const std::vector<Job>& jobs, const std::function<void(std::size_t)>& run) {
  std::atomic<std::size_t> next = 0;
  std::vector<base::Task<>> workers;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
    workers.push_back(base::Run([&] {
      for (std::size_t at; (at = next++) < jobs.size();) run(at);
    }));
  }
  for (auto& worker : workers) worker.Wait();
  for (auto& worker : workers) worker.Result();
}

PackedFiles Make(const Job& job, const Cache& cache) {
  return job.isKept ? cache.Get(job.key, job.make) : job.make();
}

bool AllExist(const fs::path& folder, const std::vector<std::string>& paths) {
  for (auto& path : paths) {
    if (!fs::exists(folder / path)) return false;
  }
  return true;
}

}

std::vector<PackedFiles> MakeAll(const std::vector<Job>& jobs, const Cache& cache,
                                 const std::function<void()>& progress) {
  std::vector<PackedFiles> made(jobs.size());
  RunAll(jobs, [&](std::size_t at) {
    made[at] = Make(jobs[at], cache);
    progress();
  });
  return made;
}

void FillFolder(const fs::path& folder, const std::vector<Job>& jobs, const Cache& cache,
                const std::function<void(std::size_t done)>& progress,
                const std::function<PackedFile(const std::vector<std::string>& paths)>& summarise) {
  fs::create_directories(folder);
  base::FolderLock turn(folder);
  auto old = ReadList(folder / ListName);
  FileList unchanged;
  for (auto& job : jobs) {
    if (auto known = old.find(job.key); known != old.end() && AllExist(folder, known->second))
      unchanged.insert(*known);
  }
  // A packer that is stopped halfway leaves a list that names only files it hasn't touched.
  WriteList(folder / ListName, unchanged);
  std::mutex mutex;
  FileList list;
  std::atomic<std::size_t> done = 0;
  RunAll(jobs, [&](std::size_t at) {
    auto& job = jobs[at];
    std::vector<std::string> paths;
    if (auto known = unchanged.find(job.key); known != unchanged.end()) {
      paths = known->second;
    } else {
      for (auto& file : Make(job, cache)) {
        fs::create_directories((folder / file.path).parent_path());
        base::ReplaceFile(folder / file.path, file.content);
        paths.push_back(file.path);
      }
    }
    std::lock_guard lock(mutex);
    list[job.key] = std::move(paths);
    progress(++done);
  });

  std::vector<std::string> all;
  for (auto& [key, paths] : list) all.insert(all.end(), paths.begin(), paths.end());
  if (summarise) {
    auto summary = summarise(all);
    WriteNew(folder / summary.path, summary.content);
    all.push_back(summary.path);
  }
  std::set<fs::path> kept{folder / ListName};
  for (auto& path : all) kept.insert(folder / path);
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.is_regular_file() && !kept.contains(entry.path())) fs::remove(entry.path());
  }
  WriteList(folder / ListName, list);
}

}
