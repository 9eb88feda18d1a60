/*
 * Finds files by path through a binary search that both sources share, in lists sorted by the path
 * in lower case. FolderSource lists its folder once and reads contents from disk on demand, while
 * MemorySource keeps them in the list itself. Whatever changes a list must keep it sorted, or the
 * search misses entries.
 */
#include "engine/Files/Files.h"

#include <algorithm>
#include <filesystem>

#include "base/Home.h"
#include "base/Utf.h"

namespace engine {

namespace {

// The pointer leads into the list: to the path as it is spelled on disk, or to the content in
// memory.
const std::string* FindPath(const std::vector<std::pair<std::string, std::string>>& files,
                            std::string_view path) {
  auto key = base::ToLower(path);
  auto found = std::lower_bound(files.begin(), files.end(), key,
                                [](auto& file, auto& key) { return file.first < key; });
  return found != files.end() && found->first == key ? &found->second : nullptr;
}

}

// Files that are added to the folder later aren't found.
FolderSource::FolderSource(std::string folder) : folder_(std::move(folder)) {
  namespace fs = std::filesystem;
  for (auto& entry : fs::recursive_directory_iterator(folder_)) {
    if (!entry.is_regular_file()) continue;
    auto path = entry.path().lexically_relative(folder_).generic_string();
    files_.emplace_back(base::ToLower(path), path);
  }
  std::sort(files_.begin(), files_.end());
}

std::optional<std::string> FolderSource::Read(std::string_view path) const {
  auto file = FindPath(files_, path);
  if (!file) return std::nullopt;
  return base::ReadFile(std::filesystem::path(folder_) / *file);
}

std::vector<std::string> FolderSource::List() const {
  std::vector<std::string> paths;
  for (auto& [key, path] : files_) paths.push_back(path);
  return paths;
}

void MemorySource::Put(std::string_view path, std::string content) {
  auto key = base::ToLower(path);
  auto place = std::lower_bound(files_.begin(), files_.end(), key,
                                [](auto& file, auto& key) { return file.first < key; });
  if (place != files_.end() && place->first == key) {
    place->second = std::move(content);
  } else {
    files_.emplace(place, key, std::move(content));
  }
}

std::optional<std::string> MemorySource::Read(std::string_view path) const {
  auto content = FindPath(files_, path);
  return content ? std::optional(*content) : std::nullopt;
}

std::vector<std::string> MemorySource::List() const {
  std::vector<std::string> paths;
  // Unlike a folder's, these paths come out in lower case.
  for (auto& [key, content] : files_) paths.push_back(key);
  return paths;
}

}
