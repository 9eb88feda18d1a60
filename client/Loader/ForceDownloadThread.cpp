#include "client/Loader/ForceDownloadThread.h"

#include "base/Home.h"
#include "base/Log.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/DownloadResourceCacheController.h"

namespace Vorn {

namespace {

void Keep(const BackgroundDownloadInfo& info, std::span<const uint8_t> body) {
  if (!DownloadResourceCacheController::CheckFileConsistency(body, *info.ResourceInfo)) {
    return base::Log::Warn("[BackgroundDownload][CRC ERROR] " + info.Url);
  }
  try {
    base::ReplaceFile(info.SavePath, body);
  } catch (const std::exception&) {
    return base::Log::CurrentException(info.Url);
  }
  DownloadResourceCacheController::SaveCache(info.SavePath, *info.ResourceInfo);
}

void Download(const BackgroundDownloadJob& info) {
  auto http = std::make_shared<ツール::QueltoHttp>(info->Url);
  http->OnComplete([info](auto& event) { Keep(*info, event.Sender.Content); });
  http->OnError([info](auto&, auto, const std::string& massage) {
    base::Log::Warn("[BackgroundDownload] Force Download Faild " + info->Url + ": " + massage);
  });
  http->RequestAsync().Wait();
}

}

base::Task<> ForceDownloadThread::Execute(BackgroundDownloadJob info) {
  return base::Run([info = std::move(info)] {
    auto downloader = BackgroundDownloader::Instance();
    if (downloader) downloader->PauseDownload();
    try {
      Download(info);
    } catch (const std::exception&) {
      base::Log::CurrentException(info->Url);
    }
    if (downloader) downloader->ResumeDownload();
  });
}

}
