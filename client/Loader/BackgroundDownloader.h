#pragma once

// Everything that is downloaded while the game goes on passes through here. Three queues wait, and the first
// that isn't empty is the only one that counts:
//
//   single files         InsertDownloadItem        two at a time
//   groups for a scene   ScheduleResourceRequest   two at a time, together with the single ones
//   a full download      DownloadFileFromList      two at a time, unless paused
//
// BackgroundDownloaderDispatcher_IE drives it, once a frame: it starts one request every fourth frame and
// hands back what has ended. Workers receive the files, compare and write them. Everything else belongs to
// the main thread, except for pausing.

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "client/Loader/BackgroundDownloadInfo.h"

namespace Vorn {

class IncomingFile;
class ResourceRequestGroup;

class BackgroundDownloader : public std::enable_shared_from_this<BackgroundDownloader> {
public:
  using Callback = std::function<void()>;

  static std::shared_ptr<BackgroundDownloader> CreateInstance();
  // Null before it is created.
  static std::shared_ptr<BackgroundDownloader> Instance();
  static void DestroyInstance();

  void InsertDownloadItem(BackgroundDownloadJob info);
  void ScheduleResourceRequest(std::shared_ptr<ResourceRequestGroup> group);
  // Begins a full download; the callback comes after those of all its files.
  void DownloadFileFromList(std::vector<BackgroundDownloadJob> downloadFileList, Callback onCompleteCallback);
  // Forgets what hasn't begun yet. What runs goes on.
  void CancelDownload(Callback onCancelCallback = nullptr);

  // The full download goes on when everybody who paused it has resumed it.
  void PauseDownload();
  void ResumeDownload();

  // Of the full download: whether one is under way, its files, and how many of them have ended, well or
  // badly.
  bool IsDownloading() const;
  int32_t DownloadFileCount() const;
  int32_t DownloadCompleteCount() const;

  // "約 12.34 MB"
  const std::string& DownloadSizeString() const { return downloadSizeString_; }
  void CalculateDownloadSize(const std::vector<BackgroundDownloadJob>& downloadFileList);
  static std::string ToKMGString_IE(int64_t size);

  // Starts the request whose turn it is, if any.
  void RequestSchedule();
  // Runs the callback of the full download that this job closes.
  void Complete(const BackgroundDownloadInfo& marker);

private:
  BackgroundDownloadJob TakeNext();
  void DownloadFile(BackgroundDownloadJob info);
  // On workers.
  void OnRecieved(const BackgroundDownloadJob& info, IncomingFile& file);
  void OnFailed(const BackgroundDownloadJob& info, ツール::QueltoHttpError error, const std::string& massage);
  void OnEnded(const BackgroundDownloadJob& info, const BackgroundDownloadInfo::Callback& callback,
               int32_t& count);

  mutable std::mutex mutex_;
  std::deque<BackgroundDownloadJob> priorityQueue_, downloadQueue_;
  std::deque<std::shared_ptr<ResourceRequestGroup>> resourceRequests_;
  // Running requests: those of the full download, and the others.
  int32_t mainRequests_ = 0, subRequests_ = 0;
  int32_t pauseRequestCount_ = 0;
  bool abortRequested_ = false;
  bool isDownloading_ = false;
  // Counts full downloads. What an earlier one left running counts no more.
  int32_t fullDownload_ = 0;
  int32_t downloadFileCount_ = 0, downloadSuccessCount_ = 0, downloadErrorCount_ = 0;
  Callback downloadAllCompleteCallback_;
  std::string downloadSizeString_ = "0 Byte";
};

}
