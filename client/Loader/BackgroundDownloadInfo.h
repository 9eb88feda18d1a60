#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/Tools/Assets/DownloadResource.h"
#include "core/Tools/Http/QueltoHttp.h"

namespace Vorn {

// One file to fetch, and who wants to know about it. The immediate callbacks run on a worker as soon as the
// file lies in its place or the download has failed; a job that has one gets no other callback for that
// outcome. The others run on the main thread, in the order in which the downloads ended.
struct BackgroundDownloadInfo {
  using Callback = std::function<void(BackgroundDownloadInfo&)>;

  std::string Url;
  // As expected, for sums.
  int64_t Size = 0;
  std::string SavePath;
  // When set, what comes is compared with its digest. A full download compares at its end instead.
  std::optional<DownloadResource> ResourceInfo;

  ツール::QueltoHttp::ProgressDelegaty OnProgress;
  Callback SuccessCallback, FailCallback;
  Callback SuccessImmediateCallback, FailImmediateCallback;

  // The outcome.
  ツール::QueltoHttpError ErrorCode = ツール::QueltoHttpError::None;
  std::string ErrorMassage;
  bool IsDiskFull = false;

  // For the downloader: part of a full download, and of which.
  bool MainDownloadProcess = false;
  int32_t FullDownload = 0;
  // No download, but the mark behind the last one of a full download.
  bool DipatchCompleteEvent = false;
};

using BackgroundDownloadJob = std::shared_ptr<BackgroundDownloadInfo>;

}
