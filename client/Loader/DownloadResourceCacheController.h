#pragma once

// The downloaded files on this device. An index remembers each with the digest that it had when it came; it
// is what tells whether a file has to be fetched again. A file is handed out when it has been downloaded in
// this run, or the check at the login has read it. A file that fails a check is deleted, and so fetched once
// more.
//
// Any thread.

#include <filesystem>
#include <map>
#include <mutex>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Task.h"
#include "core/Tools/Assets/DownloadResource.h"

namespace Vorn {

class DownloadResourceCacheController {
public:
  static constexpr const char* BasePath = "DownloadCache";

  // Decides where all this lies, and begins without knowing any file. At the program's start.
  static void Initialize();
  static const std::string& CachePath() { return cachePath_; }
  static std::string CacheDownloadResourceListPath() { return cachePath_ + "/cache_download_resources.json"; }
  // Where the file of that resource lies, or would.
  static std::string PlaceOf(std::string_view filePath);

  // Reads the index. One that can't be read is deleted. With `scanCache` the files are checked too.
  static void LoadCacheList(bool scanCache);
  // There is no such file, or another version of it.
  static bool IsNeedDownload(const DownloadResource& resource);
  static bool CheckFileConsistency(const std::string& filePath, const DownloadResource& resource);
  static bool CheckFileConsistency(std::span<const uint8_t> bytes, const DownloadResource& resource);

  // A file has been downloaded and lies in its place.
  static void SaveCache(const std::string& fileFullPath, const DownloadResource& resource);
  static void SaveCacheIndex();
  // Reads the files of these resources, as far as this run hasn't yet, and deletes those with another digest.
  static void RegisterExistCache(const DownloadResource::List& resources);
  // The same on a worker; the second for all that the index holds.
  static base::Task<> RegisterExistCacheAsync(DownloadResource::List resources);
  static base::Task<> RegisterExistCacheAsync() { return RegisterExistCacheAsync(Index()); }

  // Where the file lies; absent when there is none.
  static base::Text LookupCache(std::string_view filePath);
  static base::List<uint8_t> LoadCache(std::string_view filePath);

  static void RemoveCache(const std::string& filePath);
  // All that isn't in the list.
  static void RemoveNoUseCache(const DownloadResource::List& useResourceList);
  // The folders stay, and what is known in memory too. Whether every file could be deleted.
  [[nodiscard]] static bool ClearCacheAll();
  // The files of one folder of the server.
  static void ClearCachePart(const std::string& path);
  static std::vector<std::filesystem::path> GetCachePaths();

private:
  struct File {
    std::string path;
    // Its bytes have been read and compared.
    bool isChecked = false;
    // The number of the download that it came with in this run; 0 for a file of before.
    uint64_t save = 0;
  };

  static void Check(const DownloadResource& resource);
  static DownloadResource::List Index();

  static inline std::string cachePath_;

  static inline std::mutex mutex_;
  // Both by ResourcePath.
  static inline std::map<std::string, DownloadResource> index_;
  static inline std::unordered_map<std::string, File> files_;
  static inline uint64_t saves_ = 0;

  // One reads or writes the index file at a time; who only looks something up needn't wait for the disk.
  static inline std::recursive_mutex indexFile_;
};

}
