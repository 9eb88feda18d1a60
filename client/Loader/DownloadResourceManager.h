#pragma once

// What the content server publishes, and how it comes here. The login fetches the list of all files once;
// from then on files are found in it by name, in whatever case and with or without their ending.
//
//   CreateDownloadFileInfo…   a job for the background downloader
//   RequestDatum_IE           one file, with a callback
//   ForceDownloadResource     one file now, while the caller waits
//   DownloadResourceFull      everything that is missing, while the player plays on
//   LoadAssetbundle           an opened bundle, fetched first if need be
//
// Bundles may be opened and files fetched by force on any thread; the rest belongs to the main one.

#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "client/Loader/BackgroundDownloadInfo.h"
#include "client/Loader/FindAsset.h"
#include "client/Loader/ResourceRequestGroup.h"

namespace Vorn {

class DownloadResourceManager {
public:
  using Callback = std::function<void()>;

  // The address below which everything is published; empty before the title has asked for it.
  static void SetResourceVersion(const std::string& url);
  static std::string DownloadUrl();
  static std::string DownloadResourceListUrl();

  // Fetches the list and checks what has been downloaded before. One of the callbacks runs in the end. Throws
  // std::invalid_argument without an address.
  static void LoadDownloadResourceList(Callback onCompleteCallback, Callback errorCallback);
  // Empty before the first.
  static std::shared_ptr<const DownloadResource::List> DownloadResources();

  static BackgroundDownloadJob CreateDownloadFileInfo(const DownloadResource& resource);
  // Null for what isn't published.
  static BackgroundDownloadJob CreateDownloadFileInfoFromResource(const std::string& path);

  // Calls back before it returns when the file lies here, or isn't published.
  static void RequestDatum_IE(const std::string& name, ResourceRequestDelegaty delegaty);
  // Any thread. Returns when the download has ended, well or badly, which a silent server puts off for as
  // long as a request has patience: scenes name their files beforehand, and the log tells of one that hasn't.
  // What has failed on a worker is not tried again on the main thread, which would only stand still for it.
  static void ForceDownloadResource(const std::string& filePath);

  // Something is missing or outdated, and nothing is being done about it.
  static bool IsDownloadResource();
  // How much that is: "約 12.34 MB".
  static std::string GetDownloadSizeString();
  static int64_t CalcApproxDownloadSize();
  // Ignored while a full download is under way. Files that fail don't stop it: afterwards they are missing
  // still.
  static void DownloadResourceFull(Callback onCompleteCallback);
  static inline bool IsFullDownloading = false;
  // Called at the first file of a full download that finds no room.
  static inline Callback DiskFull;

  // Null, with a line in the log, when it can't be had. An opened bundle stays until a list comes with
  // another version of it. Any thread.
  static std::shared_ptr<engine::Bundle> LoadAssetbundle(const std::string& assetbundleName);
  // A sprite, a template or a text of it.
  template <class T>
  static std::shared_ptr<T> LoadAssetBundle(const std::string& assetbundleName, const std::string& fileName);
  // All sprites of the index NAME.sprites.
  static std::vector<std::shared_ptr<engine::Sprite>>
  LoadAssetBundleWithSubAssets(const std::string& assetbundleName, const std::string& fileName);
  // What was loaded from it lives as long as somebody uses it.
  static void UnloadAssetBundle(const std::string& key);
  static void UnloadAllAssetBundle();

private:
  static void ReadList(const std::string& path);
  static std::vector<BackgroundDownloadJob> CreateDownloadFileList(const DownloadResource::List& resources);
  static void TellOfFullDisk(const std::vector<BackgroundDownloadJob>& jobs);
  static void CleanCache(const DownloadResource::List& resources);
  static std::shared_ptr<engine::Bundle> BundleFor(const std::string& assetbundleName,
                                                   const std::string& fileName);

  // A fetched list is never changed, only replaced.
  struct Published {
    DownloadResource::List resources = DownloadResource::List::Empty();
    // Places in the list.
    std::unordered_map<std::string, std::size_t> byPath;

    std::optional<uint32_t> DigestOf(const std::string& name) const {
      auto known = byPath.find(name);
      if (known == byPath.end()) return std::nullopt;
      return resources[known->second].crc;
    }
  };
  static std::shared_ptr<const Published> Current();

  static inline std::mutex mutex_;
  static inline std::string downloadUrl_;
  // What a forced download hasn't brought, until another one does or a new list comes.
  static inline std::unordered_set<std::string> missed_;
  static inline std::shared_ptr<const Published> published_ = std::make_shared<Published>();
  static inline std::unordered_map<std::string, std::shared_ptr<engine::Bundle>> loadedAssetBundleDictionary_;
};

template <class T>
std::shared_ptr<T> DownloadResourceManager::LoadAssetBundle(const std::string& assetbundleName,
                                                            const std::string& fileName) {
  auto bundle = BundleFor(assetbundleName, fileName);
  auto asset = bundle ? FindAsset<T>(*bundle, fileName) : nullptr;
  if (!asset) return nullptr;
  // A template still reads from its bundle when it is built.
  auto both = std::make_shared<std::pair<std::shared_ptr<engine::Bundle>, std::shared_ptr<T>>>(bundle, asset);
  return std::shared_ptr<T>(both, asset.get());
}

}
