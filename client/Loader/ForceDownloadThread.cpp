#include "client/Loader/ForceDownloadThread.h"

#include "base/Log.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/IncomingFile.h"

namespace Vorn {

namespace {

void Keep(const BackgroundDownloadInfo& info, IncomingFile& file) {
  if (!file.IsWhole(*info.ResourceInfo)) {
    return base::Log::Warn("[BackgroundDownload][CRC ERROR] " + info.Url);
  }
  file.MoveTo(info.SavePath);
  DownloadResourceCacheController::SaveCache(info.SavePath, *info.ResourceInfo);
}

void Download(const BackgroundDownloadJob& info) {
  auto http = std::make_shared<ツール::QueltoHttp>(info->Url);
  auto file = IncomingFile::Of(*http);
  http->OnComplete([info, file](auto&) { Keep(*info, *file); });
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
