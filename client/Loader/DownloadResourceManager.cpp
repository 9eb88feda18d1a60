#include "client/Loader/DownloadResourceManager.h"

#include <algorithm>
#include <filesystem>

#include <unistd.h>

#include "base/Log.h"
#include "base/Utf.h"
#include "client/Loader/AssetDecoder.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/ForceDownloadThread.h"
#include "core/Tools/Http/UrlTool.h"
#include "core/Tools/InchikiDispatcher.h"

namespace Vorn {

using Cache = DownloadResourceCacheController;
using ツール::InchikiDispatcher;
using ツール::UrlTool;

namespace {

constexpr const char* ListName = "download_resources.lzh";

bool IsMainThread() { return gettid() == getpid(); }

}

void DownloadResourceManager::SetResourceVersion(const std::string& url) {
  std::lock_guard lock(mutex_);
  downloadUrl_ = url;
}
std::string DownloadResourceManager::DownloadUrl() {
  std::lock_guard lock(mutex_);
  return downloadUrl_;
}
std::string DownloadResourceManager::DownloadResourceListUrl() {
  return UrlTool::Combine(DownloadUrl(), ListName);
}

void DownloadResourceManager::LoadDownloadResourceList(Callback onCompleteCallback, Callback errorCallback) {
  auto info = std::make_shared<BackgroundDownloadInfo>();
  info->Url = DownloadResourceListUrl();
  info->SavePath = Cache::CachePath() + "/" + ListName;
  info->SuccessImmediateCallback = [onCompleteCallback, errorCallback](auto& info) {
    try {
      ReadList(info.SavePath);
    } catch (const std::exception&) {
      base::Log::CurrentException("[DownloadResource] Could not Load download_resources.lzh");
      std::error_code ignored;
      std::filesystem::remove(info.SavePath, ignored);
      return InchikiDispatcher::Invoke(errorCallback);
    }
    Cache::LoadCacheList(true);
    InchikiDispatcher::Invoke(onCompleteCallback);
  };
  info->FailCallback = [errorCallback](auto&) { errorCallback(); };
  BackgroundDownloader::Instance()->InsertDownloadItem(info);
}

void DownloadResourceManager::ReadList(const std::string& path) {
  auto list = std::make_shared<Published>();
  auto& [resources, byPath] = *list;
  for (auto& resource : DownloadResource::Load(std::filesystem::path(path))) {
    // Of two with one name the first counts: they would push each other out of the cache for ever.
    if (byPath.try_emplace(ResourcePath(resource.path), resources.size()).second)
      resources.push_back(resource);
  }
  std::shared_ptr<const Published> published = std::move(list);
  std::lock_guard lock(mutex_);
  published_.swap(published);
  missed_.clear();
  // What was opened of an earlier version would hide the new one.
  std::erase_if(loadedAssetBundleDictionary_, [&](auto& bundle) {
    return published->DigestOf(bundle.first) != published_->DigestOf(bundle.first);
  });
}

std::shared_ptr<const DownloadResourceManager::Published> DownloadResourceManager::Current() {
  std::lock_guard lock(mutex_);
  return published_;
}
std::shared_ptr<const DownloadResource::List> DownloadResourceManager::DownloadResources() {
  auto published = Current();
  return {published, &published->resources};
}

BackgroundDownloadJob DownloadResourceManager::CreateDownloadFileInfo(const DownloadResource& resource) {
  auto info = std::make_shared<BackgroundDownloadInfo>();
  info->Url = UrlTool::Combine(DownloadUrl(), resource.path);
  info->Size = resource.size;
  info->SavePath = Cache::PlaceOf(resource.path);
  info->ResourceInfo = resource;
  info->SuccessImmediateCallback = [](auto& info) { Cache::SaveCache(info.SavePath, *info.ResourceInfo); };
  return info;
}

BackgroundDownloadJob DownloadResourceManager::CreateDownloadFileInfoFromResource(const std::string& path) {
  auto published = Current();
  auto known = published->byPath.find(ResourcePath(path));
  return known == published->byPath.end() ? nullptr
                                          : CreateDownloadFileInfo(published->resources[known->second]);
}

void DownloadResourceManager::RequestDatum_IE(const std::string& name, ResourceRequestDelegaty delegaty) {
  if (auto file = Cache::LookupCache(name); !file.IsNull()) {
    return delegaty(ResourceRequestStatus::Success, file);
  }
  auto info = CreateDownloadFileInfoFromResource(name);
  if (!info) return delegaty(ResourceRequestStatus::UnknownResource, nullptr);
  auto report = [name, delegaty] {
    auto file = Cache::LookupCache(name);
    delegaty(file.IsNull() ? ResourceRequestStatus::DownloadFailed : ResourceRequestStatus::Success, file);
  };
  info->SuccessImmediateCallback = [report](auto& info) {
    Cache::SaveCache(info.SavePath, *info.ResourceInfo);
    InchikiDispatcher::Invoke(report);
  };
  info->FailImmediateCallback = [delegaty](auto&) {
    InchikiDispatcher::Invoke([delegaty] { delegaty(ResourceRequestStatus::DownloadFailed, nullptr); });
  };
  BackgroundDownloader::Instance()->InsertDownloadItem(info);
}

void DownloadResourceManager::ForceDownloadResource(const std::string& filePath) {
  auto info = CreateDownloadFileInfoFromResource(filePath);
  if (!info) return;
  auto name = ResourcePath(filePath);
  if (IsMainThread()) {
    if (std::lock_guard lock(mutex_); missed_.contains(name)) return;
    base::Log::Mistake("The screen stands still for " + filePath);
  }
  ForceDownloadThread::Execute(info).Wait();
  bool isMissing = Cache::IsNeedDownload(*info->ResourceInfo);
  std::lock_guard lock(mutex_);
  isMissing ? void(missed_.insert(name)) : void(missed_.erase(name));
}

bool DownloadResourceManager::IsDownloadResource() {
  return !IsFullDownloading && std::ranges::any_of(*DownloadResources(), Cache::IsNeedDownload);
}

std::string DownloadResourceManager::GetDownloadSizeString() {
  auto downloader = BackgroundDownloader::Instance();
  if (!downloader->IsDownloading()) {
    downloader->CalculateDownloadSize(CreateDownloadFileList(*DownloadResources()));
  }
  return downloader->DownloadSizeString();
}

int64_t DownloadResourceManager::CalcApproxDownloadSize() {
  int64_t size = 0;
  for (auto resources = DownloadResources(); auto& resource : *resources) {
    if (Cache::IsNeedDownload(resource)) size += resource.size;
  }
  return size;
}

std::vector<BackgroundDownloadJob>
DownloadResourceManager::CreateDownloadFileList(const DownloadResource::List& resources) {
  std::vector<BackgroundDownloadJob> jobs;
  for (auto& resource : resources) {
    if (Cache::IsNeedDownload(resource)) jobs.push_back(CreateDownloadFileInfo(resource));
  }
  return jobs;
}

void DownloadResourceManager::DownloadResourceFull(Callback onCompleteCallback) {
  if (IsFullDownloading) return;
  auto jobs = CreateDownloadFileList(*DownloadResources());
  if (jobs.empty()) {
    CleanCache(*DownloadResources());
    if (onCompleteCallback) onCompleteCallback();
    return;
  }
  IsFullDownloading = true;
  TellOfFullDisk(jobs);
  BackgroundDownloader::Instance()->DownloadFileFromList(std::move(jobs), [onCompleteCallback] {
    // Reads whatever has come, which is no work for a frame.
    base::Run([] { CleanCache(*DownloadResources()); }).Then([onCompleteCallback] {
      InchikiDispatcher::Invoke([onCompleteCallback] {
        IsFullDownloading = false;
        if (onCompleteCallback) onCompleteCallback();
      });
    });
  });
}

void DownloadResourceManager::TellOfFullDisk(const std::vector<BackgroundDownloadJob>& jobs) {
  auto isTold = std::make_shared<bool>(false);
  for (auto& job : jobs) {
    job->FailCallback = [isTold](auto& info) {
      if (info.IsDiskFull && DiskFull && !std::exchange(*isTold, true)) DiskFull();
    };
  }
}

void DownloadResourceManager::CleanCache(const DownloadResource::List& resources) {
  if (resources.empty()) return;
  Cache::RemoveNoUseCache(resources);
  Cache::RegisterExistCache(resources);
  Cache::SaveCacheIndex();
}

std::shared_ptr<engine::Bundle> DownloadResourceManager::LoadAssetbundle(const std::string& assetbundleName) {
  if (assetbundleName.empty()) {
    base::Log::Warn("アセットバンドル名が空です…");
    return nullptr;
  }
  auto name = ResourcePath(assetbundleName);
  {
    std::lock_guard lock(mutex_);
    auto loaded = loadedAssetBundleDictionary_.find(name);
    if (loaded != loadedAssetBundleDictionary_.end()) return loaded->second;
  }
  auto datum = Cache::LoadCache(name);
  if (datum.IsNull()) {
    ForceDownloadResource(name);
    datum = Cache::LoadCache(name);
  }
  if (datum.IsNull()) {
    base::Log::Mistake("LoadCache Error:" + base::ToLower(assetbundleName));
    return nullptr;
  }
  auto bundle = AssetDecoder::Decode(name, datum);
  if (!bundle) return nullptr;
  // Somebody else may have opened it meanwhile: all share the first.
  std::lock_guard lock(mutex_);
  return loadedAssetBundleDictionary_.emplace(name, bundle).first->second;
}

std::shared_ptr<engine::Bundle> DownloadResourceManager::BundleFor(const std::string& assetbundleName,
                                                                   const std::string& fileName) {
  if (!assetbundleName.empty() && !fileName.empty()) return LoadAssetbundle(assetbundleName);
  base::Log::Warn("アセットバンドル名かアセット名が空です…");
  return nullptr;
}

std::vector<std::shared_ptr<engine::Sprite>>
DownloadResourceManager::LoadAssetBundleWithSubAssets(const std::string& assetbundleName,
                                                      const std::string& fileName) {
  auto bundle = BundleFor(assetbundleName, fileName);
  return bundle ? FindSubSprites(*bundle, fileName) : std::vector<std::shared_ptr<engine::Sprite>>();
}

void DownloadResourceManager::UnloadAssetBundle(const std::string& key) {
  std::lock_guard lock(mutex_);
  loadedAssetBundleDictionary_.erase(ResourcePath(key));
}
void DownloadResourceManager::UnloadAllAssetBundle() {
  std::lock_guard lock(mutex_);
  loadedAssetBundleDictionary_.clear();
}

}
