/*
 * Chooses which waiting download starts next, runs it over HTTP and reports how it ended.
 * RequestSchedule takes a job and counts it as running, DownloadFile sends the request, and its
 * handlers go through OnRecieved or OnFailed to OnEnded, which passes the job on and counts it for
 * the full download. The last file of that adds a marker job, which comes back through Complete.
 * Queues and counters are shared between threads under mutex_, which is let go before callbacks
 * run or groups are aborted.
 */
#include "client/Loader/BackgroundDownloader.h"

#include <filesystem>
#include <system_error>

#include <fmt/format.h>

#include "base/Log.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Loader/IncomingFile.h"
#include "client/Loader/ResourceRequestGroup.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"

namespace Vorn {

using ツール::QueltoHttp;
using ツール::QueltoHttpError;

namespace {

// Requests of the whole program above which nothing is started.
constexpr int32_t MostLiveRequests = 3;
constexpr int32_t MostMainRequests = 2, MostSubRequests = 2;

struct Live {
  std::mutex mutex;
  std::shared_ptr<BackgroundDownloader> instance;
};
// Made with new and never destroyed, so a worker that still runs while the program's statics are
// torn down finds a valid mutex.
Live& TheLive() {
  static auto& live = *new Live;
  return live;
}

// The queue must not be empty, and the caller holds the lock that guards it.
BackgroundDownloadJob TakeFirst(std::deque<BackgroundDownloadJob>& queue) {
  auto first = std::move(queue.front());
  queue.pop_front();
  return first;
}

}

std::shared_ptr<BackgroundDownloader> BackgroundDownloader::CreateInstance() {
  std::lock_guard lock(TheLive().mutex);
  if (!TheLive().instance) TheLive().instance = std::make_shared<BackgroundDownloader>();
  return TheLive().instance;
}
std::shared_ptr<BackgroundDownloader> BackgroundDownloader::Instance() {
  std::lock_guard lock(TheLive().mutex);
  return TheLive().instance;
}
void BackgroundDownloader::DestroyInstance() {
  std::lock_guard lock(TheLive().mutex);
  // Drops just this reference. Requests under way hold their own, so the object lives until the
  // last of them has ended.
  TheLive().instance = nullptr;
}

void BackgroundDownloader::InsertDownloadItem(BackgroundDownloadJob info) {
  std::lock_guard lock(mutex_);
  if (!abortRequested_) priorityQueue_.push_back(std::move(info));
}

// The lock is open while the group works, because mutex_ can't be taken twice by one thread and
// the group may come back to the downloader. A group that is complete after its preparation never
// enters the queue.
void BackgroundDownloader::ScheduleResourceRequest(std::shared_ptr<ResourceRequestGroup> group) {
  std::unique_lock lock(mutex_);
  bool isRefused = abortRequested_;
  lock.unlock();
  if (isRefused) return group->Abort();
  group->PrepareSchedule();
  if (group->State() == ResourceRequestGroup::RequestState::Completed) return;
  lock.lock();
  resourceRequests_.push_back(std::move(group));
}

void BackgroundDownloader::DownloadFileFromList(std::vector<BackgroundDownloadJob> downloadFileList,
                                                Callback onCompleteCallback) {
  CalculateDownloadSize(downloadFileList);
  std::lock_guard lock(mutex_);
  // The new number, the counters and the queue change under one lock, so a worker that ends a file
  // sees either the old download or the new one, never a mixture.
  ++fullDownload_;
  for (auto& info : downloadFileList) {
    info->MainDownloadProcess = true;
    info->FullDownload = fullDownload_;
  }
  downloadAllCompleteCallback_ = std::move(onCompleteCallback);
  downloadSuccessCount_ = downloadErrorCount_ = 0;
  downloadFileCount_ = int32_t(downloadFileList.size());
  isDownloading_ = true;
  downloadQueue_.assign(downloadFileList.begin(), downloadFileList.end());
}

// Works in three steps. The queues are emptied under the lock, the groups are aborted without it,
// and then the number of the full download goes up. By that number, files still running are no
// longer counted, and a marker already on its way finds no match in Complete. Pauses stay in
// force.
void BackgroundDownloader::CancelDownload(Callback onCancelCallback) {
  decltype(resourceRequests_) groups;
  {
    std::lock_guard lock(mutex_);
    // While the groups are being aborted, new files and groups are turned away, so a group's
    // reaction can't fill the queues again.
    abortRequested_ = true;
    priorityQueue_.clear();
    downloadQueue_.clear();
    groups.swap(resourceRequests_);
  }
  for (auto& group : groups) group->Abort();
  {
    std::lock_guard lock(mutex_);
    ++fullDownload_;
    isDownloading_ = abortRequested_ = false;
  }
  DownloadResourceManager::IsFullDownloading = false;
  if (onCancelCallback) onCancelCallback();
}

void BackgroundDownloader::PauseDownload() {
  std::lock_guard lock(mutex_);
  ++pauseRequestCount_;
}
void BackgroundDownloader::ResumeDownload() {
  std::lock_guard lock(mutex_);
  // A resume without a pause before it changes nothing, so it can't use up somebody's later pause.
  if (pauseRequestCount_ > 0) --pauseRequestCount_;
}

// Turns false as soon as the last file is counted, which is some frames before the callback of the
// full download runs.
bool BackgroundDownloader::IsDownloading() const {
  std::lock_guard lock(mutex_);
  return isDownloading_;
}
int32_t BackgroundDownloader::DownloadFileCount() const {
  std::lock_guard lock(mutex_);
  return downloadFileCount_;
}
int32_t BackgroundDownloader::DownloadCompleteCount() const {
  std::lock_guard lock(mutex_);
  return downloadSuccessCount_ + downloadErrorCount_;
}

void BackgroundDownloader::CalculateDownloadSize(const std::vector<BackgroundDownloadJob>& downloadFileList) {
  int64_t total = 0;
  for (auto& info : downloadFileList) total += info->Size;
  downloadSizeString_ = "約 " + ToKMGString_IE(total);
}

// Each round divides by 1024 and moves the former digit's place down: `digit` counts the present
// unit and `lower` the one beneath. 1536 bytes are 1 KB and 512 bytes; 512 is padded to "0512" and
// cut to "05", which gives "1.05 KB". What follows the point is thus a count out of 1024, not a
// decimal fraction.
std::string BackgroundDownloader::ToKMGString_IE(int64_t size) {
  constexpr std::string_view units[] = {"Byte", "KB", "MB", "GB", "TB"};
  // In base 1024.
  int64_t digit = size % 1024, lower = 0;
  std::size_t unit = 0;
  for (; size >= 1024; ++unit) {
    size /= 1024;
    lower = std::exchange(digit, size % 1024);
  }
  // From 1024 TB on there is no name left, and the number stands alone.
  auto name = unit < std::size(units) ? units[unit] : "";
  // Two of the lower digit's four figures.
  return unit ? fmt::format("{}.{} {}", digit, fmt::format("{:04}", lower).substr(0, 2), name)
              : fmt::format("{} {}", digit, name);
}

void BackgroundDownloader::RequestSchedule() {
  // With three requests alive one more may start; with four, nothing does until one ends.
  if (ツール::QueltoHttpRequestPool::ﾃﾞｽ蔵().Count() > MostLiveRequests) return;
  if (auto info = TakeNext()) DownloadFile(std::move(info));
}

// A queue that isn't empty holds back those after it even when it can't start anything itself. The
// job is counted before the lock opens, so whoever takes one must hand it to DownloadFile, which
// gives the place back.
BackgroundDownloadJob BackgroundDownloader::TakeNext() {
  std::lock_guard lock(mutex_);
  BackgroundDownloadJob info;
  if (!priorityQueue_.empty()) {
    if (subRequests_ < MostSubRequests) info = TakeFirst(priorityQueue_);
  } else if (!resourceRequests_.empty()) {
    // A scene's files wait until the running ones of the full download have ended. No new ones of
    // those start meanwhile, so that moment comes.
    if (mainRequests_ > 0 || subRequests_ >= MostSubRequests) return nullptr;
    // Called under mutex_, so the group must not call the downloader from here. Null means it has
    // nothing more to give: it leaves the queue, and the next group gets its chance at a later
    // turn.
    info = resourceRequests_.front()->お茶();
    if (!info) resourceRequests_.pop_front();
  } else if (!downloadQueue_.empty() && pauseRequestCount_ == 0 && mainRequests_ < MostMainRequests) {
    info = TakeFirst(downloadQueue_);
  }
  if (info) ++(info->MainDownloadProcess ? mainRequests_ : subRequests_);
  return info;
}

void BackgroundDownloader::DownloadFile(BackgroundDownloadJob info) {
  auto self = shared_from_this();
  auto release = [self, info] {
    std::lock_guard lock(self->mutex_);
    --(info->MainDownloadProcess ? self->mainRequests_ : self->subRequests_);
  };
  try {
    auto http = std::make_shared<QueltoHttp>(info->Url);
    auto file = IncomingFile::Of(*http);
    http->OnComplete([self, info, file](auto&) { self->OnRecieved(info, *file); })
        .OnError([self, info, file](auto&, QueltoHttpError error, const std::string& massage) {
          info->IsDiskFull = file->IsDiskFull();
          // When writing failed, the request's own error tells little, so the job reports Aborted
          // instead.
          self->OnFailed(info, file->HasFailed() ? QueltoHttpError::Aborted : error, massage);
        })
        .Onﾃﾞｽ蔵([release](auto&) { release(); });
    if (info->OnProgress) http->OnProgress(info->OnProgress);
    http->Get();
  } catch (const std::invalid_argument& failure) {
    // The published list names what is no address.
    OnFailed(info, QueltoHttpError::SendFailed, failure.what());
    // Gives back the place taken in TakeNext. Two places lost this way would bring their queue to
    // a standstill.
    release();
  }
}

// The digest is compared before the file moves to its final path, so a damaged one never lies
// there as if it were good.
void BackgroundDownloader::OnRecieved(const BackgroundDownloadJob& info, IncomingFile& file) {
  if (info->ResourceInfo && !info->MainDownloadProcess && !file.IsWhole(*info->ResourceInfo)) {
    return OnFailed(info, QueltoHttpError::Aborted, "File Corrupted");
  }
  try {
    file.MoveTo(info->SavePath);
  } catch (const IncomingFile::NotSaved& failure) {
    info->IsDiskFull = file.IsDiskFull();
    return OnFailed(info, QueltoHttpError::Aborted, failure.what());
  }
  OnEnded(info, info->SuccessImmediateCallback, downloadSuccessCount_);
}

void BackgroundDownloader::OnFailed(const BackgroundDownloadJob& info, QueltoHttpError error,
                                    const std::string& massage) {
  // The error must be set before OnEnded, because the dispatcher chooses between success and
  // failure by it.
  info->ErrorCode = error;
  info->ErrorMassage = massage;
  base::Log::Warn(fmt::format("{}: {}", info->Url, massage));
  std::error_code ignored;
  // Whatever lies at the target goes too, even from an earlier download. That there is nothing is
  // no error.
  std::filesystem::remove(info->SavePath, ignored);
  OnEnded(info, info->FailImmediateCallback, downloadErrorCount_);
}

// The job is handed over first and counted afterwards. So when the count is full, the jobs of all
// files are already in the dispatcher's queue, and the marker lands behind them. `count` refers to
// one of the two members and is touched only under the lock.
void BackgroundDownloader::OnEnded(const BackgroundDownloadJob& info,
                                   const BackgroundDownloadInfo::Callback& callback, int32_t& count) {
  try {
    // An exception stops here, so that the file is still counted and the full download can end.
    callback ? callback(*info) : BackgroundDownloaderDispatcher_IE::AddJob(info);
  } catch (const std::exception&) {
    base::Log::CurrentException("After a download");
  }
  std::lock_guard lock(mutex_);
  if (!info->MainDownloadProcess || info->FullDownload != fullDownload_) return;
  ++count;
  // Failures count as well: of three files, two good and one bad make 2 + 1 = 3, and the download
  // is over.
  if (downloadSuccessCount_ + downloadErrorCount_ < downloadFileCount_) return;
  isDownloading_ = false;
  auto marker = std::make_shared<BackgroundDownloadInfo>();
  marker->DipatchCompleteEvent = true;
  marker->FullDownload = fullDownload_;
  BackgroundDownloaderDispatcher_IE::AddJob(marker);
}

void BackgroundDownloader::Complete(const BackgroundDownloadInfo& marker) {
  Callback callback;
  {
    std::lock_guard lock(mutex_);
    // Taken out under the lock and run without it, so it runs once at most and may itself begin
    // the next full download.
    if (marker.FullDownload == fullDownload_) callback = std::exchange(downloadAllCompleteCallback_, nullptr);
  }
  if (callback) callback();
}

}
