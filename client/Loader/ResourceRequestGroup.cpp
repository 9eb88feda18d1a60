/*
 * Gathers the files a scene asks for, hands those that are missing to the downloader one by one,
 * and keeps count until the last has come or one has failed. Add sorts a file into
 * completeRequests_ or requestQueue_, PrepareSchedule fixes the totals and starts the group, お茶
 * gives out the jobs, and their callbacks report to OnSuccess or OnFailed. The callbacks of the
 * scene run later, from the completed list. mutex_ guards the lists, the counters and the state,
 * because workers and the main thread both touch them.
 */
#include "client/Loader/ResourceRequestGroup.h"

#include <algorithm>
#include <stdexcept>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Loader/UnsealedSounds.h"

namespace Vorn {

void ResourceRequestGroup::Add(const std::string& name, ResourceRequestDelegaty delegaty) {
  if (State() == RequestState::Downloading) {
    base::Log::Warn(name + " : 既にﾀﾞｳﾝﾛーﾄﾞが始まっている");
    return;
  }
  auto key = ResourcePath(name);
  {
    // The lock is held for this search alone, so the lookup and the check of the file below run
    // without it.
    std::lock_guard lock(mutex_);
    if (std::ranges::any_of(requestQueue_, [&](auto& waiting) { return waiting.first.Key == key; })) return;
  }
  auto info = DownloadResourceManager::CreateDownloadFileInfoFromResource(key);
  // Thrown before either list is touched, so the group stays as it was.
  if (!info) throw std::runtime_error("不明なリソース要求: " + name);
  auto file = DownloadResourceCacheController::LookupCache(key);
  // A file in the cache counts as here only if it still matches the published resource; otherwise
  // it is queued and fetched again.
  bool isHere = !file.IsNull() &&
                DownloadResourceCacheController::CheckFileConsistency(file.Str(), *info->ResourceInfo);
  ぉ request{key, isHere ? file : nullptr, std::move(delegaty), info->ResourceInfo->is_assetbundle};
  std::lock_guard lock(mutex_);
  if (isHere) {
    completeRequests_.push_back(std::move(request));
  } else {
    requestQueue_.emplace_back(std::move(request), info);
  }
}

void ResourceRequestGroup::PrepareSchedule() {
  {
    std::lock_guard lock(mutex_);
    errorMassage_.clear();
    // Counts downloads, not requests: of five added files of which two are here already, both
    // numbers become 3.
    remainItems_ = totalItems_ = int32_t(requestQueue_.size());
    totalSize_ = recievedSize_ = 0;
    for (auto& waiting : requestQueue_) totalSize_ += waiting.second->Size;
    state_ = requestQueue_.empty() ? RequestState::Completed : RequestState::Downloading;
    // With nothing to fetch no download will ever end and call PostComplete, so the downloader
    // must not be paused.
    if (requestQueue_.empty()) return;
  }
  // Called without the lock: a std::mutex can't be locked twice by one thread, so a call from
  // there back into this group would hang.
  if (auto downloader = BackgroundDownloader::Instance()) downloader->PauseDownload();
}

BackgroundDownloadJob ResourceRequestGroup::お茶() {
  std::lock_guard lock(mutex_);
  if (requestQueue_.empty()) return nullptr;
  auto [request, info] = std::move(requestQueue_.front());
  // The queue lets go of the job here. The job will own the group through `self`, and if the group
  // still owned the job, neither would ever be freed.
  requestQueue_.pop_front();
  // From now on the download keeps the group alive: its end must be told, even if the scene has gone.
  auto self = shared_from_this();
  info->SuccessImmediateCallback = [self, request](auto& info) { self->OnSuccess(request, info); };
  info->FailImmediateCallback = [self](auto& info) { self->OnFailed(info); };
  info->OnProgress = [self](auto&, int64_t current, int64_t, int64_t) {
    std::lock_guard lock(self->mutex_);
    self->recievedSize_ += current;
  };
  return info;
}

void ResourceRequestGroup::OnSuccess(ぉ request, const BackgroundDownloadInfo& info) {
  if (State() != RequestState::Downloading) return;
  // Saved without the lock, so others can read the progress meanwhile. The group can fail or be
  // aborted during that time, which is why the state is checked again below.
  DownloadResourceCacheController::SaveCache(info.SavePath, *info.ResourceInfo);
  {
    std::lock_guard lock(mutex_);
    if (state_ != RequestState::Downloading) return;
    request.FilePath = info.SavePath;
    completeRequests_.push_back(std::move(request));
    // With three downloads the first two successes leave 2 and 1 and return here; the third leaves
    // 0 and completes the group.
    if (--remainItems_ > 0) return;
    state_ = RequestState::Completed;
  }
  PostComplete();
}

void ResourceRequestGroup::OnFailed(const BackgroundDownloadInfo& info) {
  {
    std::lock_guard lock(mutex_);
    // The first failure decides. Jobs that were already handed out may still end, but they find
    // the state changed and do nothing.
    if (state_ != RequestState::Downloading) return;
    base::Log::Warn(base::Format("[{0}] {1}/{2} FAILED {3}", "ResourceRequestGroup", remainItems_,
                                 totalItems_, base::FileName(info.ResourceInfo->path)));
    // お茶 returns null from now on, so no further download of this group begins.
    requestQueue_.clear();
    errorMassage_ = info.ErrorMassage;
    remainItems_ = 0;
    state_ = RequestState::Failed;
  }
  PostComplete();
}

void ResourceRequestGroup::Abort() {
  bool wasDownloading;
  {
    std::lock_guard lock(mutex_);
    if (state_ == RequestState::Completed || state_ == RequestState::Failed) return;
    requestQueue_.clear();
    // The old state tells whether PrepareSchedule has paused the downloader. A group that was
    // never scheduled has paused nothing and must not resume it.
    wasDownloading = std::exchange(state_, RequestState::Failed) == RequestState::Downloading;
  }
  if (wasDownloading) PostComplete();
}

// Undoes the pause of PrepareSchedule. The last success, the first failure or an Abort comes here,
// whichever changes state_ first under the lock, so one pause gets one resume.
void ResourceRequestGroup::PostComplete() {
  if (auto downloader = BackgroundDownloader::Instance()) downloader->ResumeDownload();
}

std::vector<ResourceRequestGroup::ぉ> ResourceRequestGroup::CompletedRequests() const {
  std::lock_guard lock(mutex_);
  if (state_ != RequestState::Completed) {
    throw std::runtime_error(
        base::Format("ﾘｸｴｽﾄが完了していないか失敗している: {0}", base::EnumText(state_)));
  }
  // A copy, so that callers can go through it without the lock and a callback may call this group
  // again.
  return completeRequests_;
}

void ResourceRequestGroup::ProcessCallbacks() {
  for (auto& request : CompletedRequests()) {
    if (request.Delegaty) request.Delegaty(ResourceRequestStatus::Success, request.FilePath);
  }
}
// Static with `self` by value: the routine's frame then owns the group, which lives on between
// frames even if the scene has dropped it.
engine::Routine<> ResourceRequestGroup::Deliver(std::shared_ptr<ResourceRequestGroup> self) {
  for (auto& request : self->CompletedRequests()) {
    if (request.Delegaty) request.Delegaty(ResourceRequestStatus::Success, request.FilePath);
    co_await engine::NextFrame();
  }
}

engine::Routine<> ResourceRequestGroup::UnsealAll(std::shared_ptr<ResourceRequestGroup> self) {
  UnsealedSounds::Clear();
  std::vector<base::Task<>> tasks;
  for (auto& request : self->CompletedRequests()) {
    // Each task gets its own copy of the request, as the list is gone once the loop ends and a
    // worker may start later.
    tasks.push_back(base::Run([request] {
      if (request.IsBundle) {
        DownloadResourceManager::LoadAssetbundle(request.Key);
      } else {
        UnsealedSounds::Prepare(request.Key);
      }
    }));
  }
  // all_of is true for an empty list, so a group without files has nothing to wait for.
  co_await engine::Until([tasks] { return std::ranges::all_of(tasks, &base::Task<>::IsDone); });
}

int32_t ResourceRequestGroup::RequestCnt() const {
  std::lock_guard lock(mutex_);
  return int32_t(requestQueue_.size() + completeRequests_.size());
}
ResourceRequestGroup::RequestState ResourceRequestGroup::State() const {
  std::lock_guard lock(mutex_);
  return state_;
}
std::string ResourceRequestGroup::ErrorMassage() const {
  std::lock_guard lock(mutex_);
  return errorMassage_;
}
bool ResourceRequestGroup::KeepWaiting() const {
  if (State() == RequestState::Failed) base::Log::Warn("Aborted!!");
  // A group that was never scheduled is neither complete nor failed, so whoever polls this before
  // scheduling it waits forever.
  return !IsCompleteOrFail();
}
int32_t ResourceRequestGroup::Remain() const {
  std::lock_guard lock(mutex_);
  return remainItems_;
}
int32_t ResourceRequestGroup::Total() const {
  std::lock_guard lock(mutex_);
  return totalItems_;
}
int64_t ResourceRequestGroup::CurrentDownloadSize() const {
  std::lock_guard lock(mutex_);
  return recievedSize_;
}
int64_t ResourceRequestGroup::TotalDownloadSize() const {
  std::lock_guard lock(mutex_);
  return totalSize_;
}
int64_t ResourceRequestGroup::InaccurateTotalDownloadSize() const {
  std::lock_guard lock(mutex_);
  // Summed anew, since totalSize_ stays 0 until PrepareSchedule. Waiting files of 40 and 60 bytes
  // give 100, from which CalcApproxDownloadSize makes 150.
  int64_t size = 0;
  for (auto& waiting : requestQueue_) size += waiting.second->Size;
  return size;
}

}
