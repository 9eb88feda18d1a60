/*
 * Finds the files below a folder, loads them for the codecs and puts new files in place of old
 * ones. Listing compares paths as text, so folder and target are first brought to one canonical
 * form. Replacing goes in a fixed order: write beside the old file, sync, rename.
 */
#include "tools/pack/folders/Folder.h"

#include <algorithm>
#include <cerrno>
#include <system_error>

#include <fcntl.h>
#include <unistd.h>

#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace pack {

namespace fs = std::filesystem;
using QueltoSharp::UltraQueltoStream;

namespace {

// True for the folder itself as well, whose relative path is ".". An empty `folder` gives an empty
// relative path and so false, which is how FilesOf leaves out nothing when it has no target.
bool IsWithin(const fs::path& path, const fs::path& folder) {
  auto way = path.lexically_relative(folder);
  return !way.empty() && *way.begin() != "..";
}

// Until then a new name could outlast a power cut that its content doesn't.
void BringToDisk(const fs::path& path) {
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  // The error is kept before close, which could overwrite errno.
  int error = file < 0 || fsync(file) != 0 ? errno : 0;
  if (file >= 0) close(file);
  if (error) throw std::system_error(error, std::generic_category(), path.string() + " can't be written");
}

}

std::vector<FolderFile> FilesOf(const fs::path& folder, const fs::path& target) {
  if (!fs::is_directory(folder)) throw std::runtime_error(folder.string() + " is no folder");
  auto root = fs::canonical(folder);
  // Weakly, because the target needn't exist yet.
  auto leftOut = target.empty() ? target : fs::weakly_canonical(fs::absolute(target));
  if (!leftOut.empty() && root.lexically_relative(leftOut) == ".")
    throw std::runtime_error(folder.string() + " can't be its own target");
  // A target that holds the folder takes nothing away from it.
  if (!IsWithin(leftOut, root)) leftOut.clear();

  std::vector<FolderFile> files;
  for (auto& entry : fs::recursive_directory_iterator(root)) {
    if (!entry.is_regular_file() || IsWithin(entry.path(), leftOut)) continue;
    auto name = entry.path().lexically_relative(root);
    // The path starts as the caller wrote the folder, while the name has forward slashes on each
    // platform.
    files.push_back({folder / name, name.generic_string(), int64_t(entry.file_size())});
  }
  std::ranges::sort(files, {}, &FolderFile::name);
  return files;
}

int64_t SizeOf(const std::vector<FolderFile>& files) {
  int64_t size = 0;
  for (auto& file : files) size += file.size;
  return size;
}

base::List<uint8_t> ReadWhole(const FolderFile& file) {
  if (file.size > INT32_MAX) throw std::runtime_error("only an archive holds more than 2 GiB");
  return base::ReadToEnd(*UltraQueltoStream::OpenRead(file.path));
}

void ReplaceFileBy(const fs::path& path,
                   const std::function<void(std::shared_ptr<base::Stream> file)>& write) {
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  // Under a name that no other file of the folder has.
  auto beside = path.parent_path() / (".pack-" + std::to_string(getpid()));
  try {
    auto* file = UltraQueltoStream::OpenDictator(beside, QueltoSharp::FILE_MODE::WRITE);
    if (!file) throw std::runtime_error(path.string() + " can't be written");
    // Nothing here keeps the stream, so `write` must not either: the sync and the rename follow at
    // once.
    write(std::make_shared<UltraQueltoStream>(file, true));
    BringToDisk(beside);
    fs::rename(beside, path);
  } catch (...) {
    std::error_code ignored;
    fs::remove(beside, ignored);
    throw;
  }
}

}
