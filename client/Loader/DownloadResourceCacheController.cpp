/*
 * Keeps account of the downloaded files. `index_` mirrors the saved list, with the digest each
 * resource had when it came; `files_` holds those that a check or a download has vouched for, and
 * lookups answer from it alone. Initialize comes first, then LoadCacheList reads the list and, if
 * asked, checks the files. SaveCache enters new ones in both. Where both locks are needed,
 * `indexFile_` is taken before `mutex_`.
 */
#include "client/Loader/DownloadResourceCacheController.h"

#include <algorithm>
#include <atomic>
#include <thread>
#include <unordered_set>

#include "base/Home.h"
#include "base/Log.h"
#include "base/Task.h"
#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/IncomingFile.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

namespace fs = std::filesystem;

namespace {

// What can't be asked about counts as not there, and nothing is thrown.
bool Exists(const std::string& path) {
  std::error_code error;
  return fs::exists(path, error);
}
// True also when there was nothing to delete.
bool Delete(const fs::path& path) {
  std::error_code error;
  // A folder in that place would keep the file from ever coming.
  fs::remove_all(path, error);
  if (!error) return true;
  base::Log::Warn("Faild Remove Cache. " + error.message());
  return false;
}

}

void DownloadResourceCacheController::Initialize() {
  // Set before any name is resolved, since the places are built from this path. Names resolved
  // under an earlier one are forgotten in the next line.
  cachePath_ = base::Home::Path(BasePath);
  CacheNameResolver::Initialize();
  IncomingFile::RemoveLeftovers();
  std::lock_guard lock(mutex_);
  index_.clear();
  files_.clear();
}

std::string DownloadResourceCacheController::PlaceOf(std::string_view filePath) {
  return CacheNameResolver::Resolve(ResourcePath(filePath));
}

// The file lock is held from reading the list until it stands in `index_`, so a download saved in
// between can't be lost. A list that can't be read is deleted and leaves an empty index, by which
// every resource needs a download. Without a list, the index stays as it is.
void DownloadResourceCacheController::LoadCacheList(bool scanCache) {
  auto path = CacheDownloadResourceListPath();
  if (Exists(path)) {
    // A full download may be going on from an earlier login.
    std::lock_guard fileLock(indexFile_);
    std::map<std::string, DownloadResource> index;
    try {
      for (auto& resource : DownloadResource::Load(path)) {
        index.insert_or_assign(ResourcePath(resource.path), resource);
      }
    } catch (const std::exception&) {
      base::Log::CurrentException("Reading the index of downloaded files");
      Delete(path);
    }
    std::lock_guard lock(mutex_);
    index_ = std::move(index);
  }
  // Works on a copy and after the locks have gone, because the checking threads take `mutex_`
  // themselves.
  if (scanCache) RegisterExistCache(Index());
}

DownloadResource::List DownloadResourceCacheController::Index() {
  std::lock_guard lock(mutex_);
  auto resources = DownloadResource::List::Empty(index_.size());
  for (auto& [path, resource] : index_) resources.push_back(resource);
  return resources;
}

// Three things call for a download: the resource isn't in the index, its digest there is another
// one, or its file has gone. The content isn't read here; that is left to Check.
bool DownloadResourceCacheController::IsNeedDownload(const DownloadResource& resource) {
  {
    std::lock_guard lock(mutex_);
    auto known = index_.find(ResourcePath(resource.path));
    if (known == index_.end() || known->second.crc != resource.crc) return true;
  }
  return !Exists(PlaceOf(resource.path));
}

bool DownloadResourceCacheController::CheckFileConsistency(const std::string& filePath,
                                                           const DownloadResource& resource) {
  try {
    QueltoSharp::QueltoHash hash(DownloadResourceKey::HashSeed);
    hash.UpdateImmediate(*QueltoSharp::UltraQueltoStream::OpenRead(filePath));
    return hash.Digest() == resource.crc;
  } catch (const std::exception&) {
    // A file that can't be read is treated like one with the wrong content.
    return false;
  }
}

bool DownloadResourceCacheController::CheckFileConsistency(std::span<const uint8_t> bytes,
                                                           const DownloadResource& resource) {
  // No bytes never pass, whatever digest is expected.
  if (bytes.empty()) return false;
  QueltoSharp::QueltoHash hash(DownloadResourceKey::HashSeed);
  hash.Update(bytes);
  return hash.Digest() == resource.crc;
}

void DownloadResourceCacheController::SaveCache(const std::string& fileFullPath,
                                                const DownloadResource& resource) {
  auto key = ResourcePath(resource.path);
  // SaveCacheIndex takes this lock again on the same thread, so it has to be a recursive one. Held
  // throughout, it keeps the written list in step with the index.
  std::lock_guard fileLock(indexFile_);
  {
    std::lock_guard lock(mutex_);
    index_.insert_or_assign(key, resource);
    // Whatever a check has found in the file before it says nothing about this one.
    files_.insert_or_assign(key, File{.path = fileFullPath, .save = ++saves_});
  }
  SaveCacheIndex();
}

void DownloadResourceCacheController::SaveCacheIndex() {
  std::lock_guard fileLock(indexFile_);
  auto resources = Index();
  // An empty index isn't written, and a list on the disk stays as it is.
  if (resources.empty()) return;
  try {
    DownloadResource::Save(resources, CacheDownloadResourceListPath());
  } catch (const std::exception&) {
    // The index in memory still holds, so the next save tries again with all of it.
    base::Log::CurrentException("Faild Write Cache Download Resource List");
  }
}

void DownloadResourceCacheController::RegisterExistCache(const DownloadResource::List& resources) {
  // Reading thousands of files takes as long as the disk and one core need; several cores share it.
  constexpr std::size_t FilesForAThread = 64;
  // One thread for each full 64 files and one more, but no more than there are cores: 200 files on
  // eight cores give 200 / 64 + 1 = 4, three helpers and the caller.
  auto threads = std::min<std::size_t>(std::max(std::thread::hardware_concurrency(), 1u),
                                       resources.size() / FilesForAThread + 1);
  std::atomic<std::size_t> next = 0;
  auto work = [&] {
    // The shared counter gives each index to one thread, and quick threads simply take more.
    for (std::size_t i; (i = next++) < resources.size();) Check(resources[i]);
  };
  std::vector<base::Task<>> helpers;
  for (std::size_t i = 1; i < threads; ++i) helpers.push_back(base::Run(work));
  work();
  // The helpers use `next` and `resources` by reference, so this must not return before they are
  // done.
  for (auto& helper : helpers) helper.Wait();
}

base::Task<> DownloadResourceCacheController::RegisterExistCacheAsync(DownloadResource::List resources) {
  // The task owns the list, so the caller's may go at once.
  return base::Run([resources = std::move(resources)] { RegisterExistCache(resources); });
}

// Reads the file without the lock, since that takes long, and uses the save number to notice a
// download that came in between. If it was 0, for a file not yet registered, and SaveCache has
// since entered 5, the result is thrown away. Exceptions end here, so one bad file doesn't stop
// the others.
void DownloadResourceCacheController::Check(const DownloadResource& resource) try {
  auto key = ResourcePath(resource.path);
  uint64_t save = 0;
  {
    std::lock_guard lock(mutex_);
    auto known = files_.find(key);
    if (known != files_.end() && known->second.isChecked) return;
    if (known != files_.end()) save = known->second.save;
  }
  auto path = CacheNameResolver::Resolve(key);
  if (!Exists(path)) return;
  bool isWhole = CheckFileConsistency(path, resource);
  std::lock_guard lock(mutex_);
  // A download has replaced it meanwhile, and `resource` may describe the old one.
  if (auto known = files_.find(key); known != files_.end() && known->second.save != save) return;
  if (isWhole) {
    files_.insert_or_assign(key, File{.path = path, .isChecked = true, .save = save});
  } else {
    // The index keeps its entry, but IsNeedDownload sees that the file has gone and asks for it
    // anew.
    files_.erase(key);
    Delete(path);
  }
} catch (const std::exception&) {
  base::Log::CurrentException("Checking a downloaded file");
}

// Finds just what Check or SaveCache has registered: a file that merely lies on the disk is
// unknown until then. The disk is asked again because the file may have gone since.
base::Text DownloadResourceCacheController::LookupCache(std::string_view filePath) {
  std::string path;
  {
    std::lock_guard lock(mutex_);
    auto known = files_.find(ResourcePath(filePath));
    if (known == files_.end()) return nullptr;
    path = known->second.path;
  }
  return Exists(path) ? base::Text(path) : nullptr;
}

// Gives the bytes as they lie on the disk, still sealed. Null stands both for an unknown file and
// for one that can't be read.
base::List<uint8_t> DownloadResourceCacheController::LoadCache(std::string_view filePath) {
  auto path = LookupCache(filePath);
  if (path.IsNull()) {
    base::Log::Warn("Not Exist File Cache. " + std::string(filePath));
    return nullptr;
  }
  try {
    auto content = base::ReadFile(path.Str());
    return base::List<uint8_t>(content.begin(), content.end());
  } catch (const std::exception&) {
    base::Log::CurrentException("Reading a downloaded file");
    return nullptr;
  }
}

// The entries go before the file, so no new lookup finds what is about to vanish. The list on the
// disk isn't written; that is up to the caller.
void DownloadResourceCacheController::RemoveCache(const std::string& filePath) {
  auto key = ResourcePath(filePath);
  {
    std::lock_guard lock(mutex_);
    index_.erase(key);
    files_.erase(key);
  }
  auto path = CacheNameResolver::Resolve(key);
  if (Exists(path)) {
    Delete(path);
  } else {
    base::Log::Warn("[DownloadResource] Can't Remove Cache Because Not Exist File. " + filePath);
  }
}

// Goes by the index, so LoadCacheList must have run, and files the index doesn't name stay. The
// loop runs over a copy, as RemoveCache changes the index, and the list is saved once at the end.
void DownloadResourceCacheController::RemoveNoUseCache(const DownloadResource::List& useResourceList) {
  std::unordered_set<std::string> used;
  for (auto& resource : useResourceList) used.insert(ResourcePath(resource.path));
  for (auto& resource : Index()) {
    if (!used.contains(ResourcePath(resource.path))) RemoveCache(resource.path);
  }
  SaveCacheIndex();
}

// True when no file is left undeleted, also when there was none. The entries in memory stay, but
// lookups and IsNeedDownload ask the disk as well and notice.
bool DownloadResourceCacheController::ClearCacheAll() {
  CacheNameResolver::Initialize();
  // All that can go, goes.
  return std::ranges::count_if(GetCachePaths(), [](auto& path) { return !Delete(path); }) == 0;
}

void DownloadResourceCacheController::ClearCachePart(const std::string& path) {
  CacheNameResolver::Initialize();
  // "dummy" only stands in as a file name, so that GenerateName takes `path` as the folder. Files
  // were stored under lower-case names, so `path` must be in lower case too. Subfolders have
  // another hash and are left alone.
  auto ending = CacheNameResolver::GenerateName(path + "/dummy.lzh").DirectoryName + ".lzh";
  // Brings the list into memory before it is deleted below. The next SaveCacheIndex writes it
  // again.
  LoadCacheList(false);
  for (auto& file : GetCachePaths()) {
    if (file.string().ends_with(ending)) Delete(file);
  }
  Delete(CacheDownloadResourceListPath());
}

// Collects the paths before anything is deleted, so the folders don't change while they are being
// walked. Folders themselves are left out, and so outlive ClearCacheAll.
std::vector<fs::path> DownloadResourceCacheController::GetCachePaths() {
  std::vector<fs::path> paths;
  if (!Exists(cachePath_)) {
    base::Log::Warn("Not Found Cache Directory.=> " + cachePath_);
    return paths;
  }
  for (auto& entry : fs::recursive_directory_iterator(cachePath_)) {
    if (!entry.is_directory()) paths.push_back(entry.path());
  }
  return paths;
}

}
