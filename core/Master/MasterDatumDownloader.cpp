#include "core/Master/MasterDatumDownloader.h"

#include <filesystem>

#include <fmt/format.h>

#include "base/Home.h"
#include "base/Log.h"
#include "core/Master/MuastingMasterHolder.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/Tools/Http/QueltoHttp.h"
#include "core/Tools/Http/UrlTool.h"
#include "core/Tools/InchikiDispatcher.h"

namespace Vorn {

namespace fs = std::filesystem;
using ツール::InchikiDispatcher;
using ツール::QueltoHttp;
using ツール::UrlTool;

namespace {

uint32_t HashOf(const std::string& path) {
  QueltoSharp::QueltoHash hash(0);
  hash.Update(*QueltoSharp::UltraQueltoStream::OpenRead(path));
  return hash.Digest();
}

// What has arrived. The array may be as long as the server promised.
std::span<const uint8_t> BodyOf(const QueltoHttp& http) {
  return std::span<const uint8_t>(http.Content)
      .first(std::min(http.Content.size(), std::size_t(http.RecievedSize())));
}

}

void MasterDatumDownloader::PathInitialize() { MDDirectory = base::Home::Path("IchijiTeki") / "md"; }

base::List<uint8_t> MasterDatumDownloader::Load(std::string_view name) {
  auto holder = MuastingMasterHolder::Behaviour;
  return holder ? holder->GetDatum(std::string(name)) : nullptr;
}

void MasterDatumDownloader::DeleteDownloadDatum() {
  if (!fs::exists(MDDirectory)) return;
  for (auto& entry : fs::directory_iterator(MDDirectory)) {
    if (!entry.is_directory()) fs::remove(entry.path());
  }
}

int32_t MasterDatumDownloader::DownloadTargetNum() const {
  std::lock_guard lock(mutex_);
  return int32_t(targets_.size());
}

int32_t MasterDatumDownloader::DownloadCompleteNum() const {
  std::lock_guard lock(mutex_);
  return completed_;
}

std::string MasterDatumDownloader::MasterDatum() const {
  std::lock_guard lock(mutex_);
  return masterDatum_;
}

bool MasterDatumDownloader::IsDisposed() const {
  std::lock_guard lock(mutex_);
  return isDisposed_;
}

bool MasterDatumDownloader::StartDownload(const std::string& remoteUrl, bool r) {
  std::unique_lock lock(mutex_);
  if (isAborted_ || isDisposed_) return false;
  auto self = shared_from_this();
  if (tokenSource_) {
    if (r) return false;
    auto ended = ended_;
    lock.unlock();
    Cancel();
    base::Run([self, ended, remoteUrl] {
      ended->Wait();
      self->StartDownload(remoteUrl, true);
    });
    return true;
  }
  Token token;
  auto ended = std::make_shared<base::ManualResetEvent>();
  tokenSource_ = token;
  ended_ = ended;
  lock.unlock();
  base::Run([self, token, remoteUrl] { self->Work(remoteUrl, token); }).Then([self, ended] {
    {
      std::lock_guard lock(self->mutex_);
      self->tokenSource_.reset();
      self->isAborted_ = false;
    }
    ended->Set();
  });
  return true;
}

void MasterDatumDownloader::Cancel() {
  std::optional<Token> token;
  {
    std::lock_guard lock(mutex_);
    if (!tokenSource_ || isAborted_) return;
    isAborted_ = true;
    token = tokenSource_;
  }
  token->Cancel();
}

void MasterDatumDownloader::Dispose() {
  {
    std::lock_guard lock(mutex_);
    isDisposed_ = true;
  }
  Cancel();
}

void MasterDatumDownloader::Work(const std::string& remoteUrl, const Token& token) {
  // Asked when the work is done: a cancellation that comes later finds its event already under way.
  auto postUnlessAborted = [&](DOWNLOAD_RESULT result) {
    if (token.IsCancelled()) return;
    auto& event = result == DOWNLOAD_RESULT::SUCCESS ? OnDownloadComplete : OnError;
    Post([&event] { event(); });
  };
  if (Check(remoteUrl, token) == DOWNLOAD_RESULT::FAILED) return postUnlessAborted(DOWNLOAD_RESULT::FAILED);
  bool haveTarget = HaveDownloadTarget();
  Post([this, haveTarget] { OnCompleteCheckList(haveTarget); });
  if (haveTarget) {
    postUnlessAborted(Download(token));
  } else {
    Post([this] { OnDownloadComplete(); });
  }
}

MasterDatumDownloader::DOWNLOAD_RESULT MasterDatumDownloader::Check(const std::string& remoteUrl,
                                                                    const Token& token) {
  std::optional<ArchiveInfo> info;
  try {
    auto http = std::make_shared<QueltoHttp>(UrlTool::Combine(remoteUrl, InfoName));
    http->OnPrepareRecieve([this](auto& event) { OnSizeRecieved(int32_t(event.Sender.ContentLength)); })
        .OnProgress(
            [this](auto&, int64_t, int64_t recieved, int64_t total) { PostProgress(recieved, total); })
        .OnComplete([&](auto& event) { info = ArchiveInfo::FromSidecar(BodyOf(event.Sender)); })
        .OnError([&](auto&, auto, const std::string& message) {
          info.reset();
          base::Log::Error(fmt::format("{}: {}", InfoName, message));
        });
    http->RequestAsync(token).Wait();
    http->Dispose();
    if (!info) return DOWNLOAD_RESULT::FAILED;
    ListTargets(remoteUrl, *info);
    return DOWNLOAD_RESULT::SUCCESS;
  } catch (const std::exception&) {
    base::Log::CurrentException("The master archive can't be checked");
    std::lock_guard lock(mutex_);
    targets_.clear();
    return DOWNLOAD_RESULT::FAILED;
  }
}

void MasterDatumDownloader::ListTargets(const std::string& remoteUrl, const ArchiveInfo& info) {
  auto path = (fs::path(MDDirectory) / Master_WAV).string();
  {
    std::lock_guard lock(mutex_);
    masterDatum_ = path;
  }
  DownloadInfo target{UrlTool::Combine(remoteUrl, info.MasterDatum), Master_WAV, info.Hash};
  bool isCurrent = false;
  try {
    isCurrent = fs::exists(path) && HashOf(path) == info.Hash;
  } catch (const std::exception& error) {
    // It would stand in the way of the one that is fetched instead.
    base::Log::Warn(std::string("The master archive can't be read, and is deleted: ") + error.what());
    fs::remove_all(path);
  }
  std::lock_guard lock(mutex_);
  // What failed before and isn't published any more would fail for ever.
  std::erase_if(targets_, [&](auto& old) { return isCurrent || old != target; });
  if (!isCurrent) targets_.push_back(std::move(target));
}

MasterDatumDownloader::DOWNLOAD_RESULT MasterDatumDownloader::Download(const Token& token) {
  std::vector<DownloadInfo> targets;
  {
    std::lock_guard lock(mutex_);
    targets = targets_;
  }
  auto result = DOWNLOAD_RESULT::SUCCESS;
  for (auto& target : targets) {
    try {
      auto http = std::make_shared<QueltoHttp>(target.Url);
      http->OnProgress(
              [this](auto&, int64_t, int64_t recieved, int64_t total) { PostProgress(recieved, total); })
          .OnComplete([&](auto& event) { WriteAndVerify(target, BodyOf(event.Sender)); })
          .OnError([&](auto&, auto, const std::string& message) {
            result = DOWNLOAD_RESULT::FAILED;
            base::Log::Error(fmt::format("{}: {}", target.Url, message));
          });
      http->RequestAsync(token).Wait();
      http->Dispose();
    } catch (const std::exception&) {
      result = DOWNLOAD_RESULT::FAILED;
      base::Log::CurrentException(target.Url);
    }
  }
  if (result == DOWNLOAD_RESULT::SUCCESS) {
    std::lock_guard lock(mutex_);
    targets_.clear();
  }
  return result;
}

void MasterDatumDownloader::WriteAndVerify(const DownloadInfo& target, std::span<const uint8_t> body) {
  auto path = (fs::path(MDDirectory) / target.FileName).string();
  // Written beside the old archive first: when the disk is full or the program dies, that one stays.
  base::ReplaceFile(path, body);
  {
    std::lock_guard lock(mutex_);
    ++completed_;
  }
  if (auto digest = HashOf(path); digest != target.Hash) {
    throw std::runtime_error(fmt::format("ﾊｯｼｭ不一致 : {} != {}", target.Hash, digest));
  }
}

void MasterDatumDownloader::Post(std::function<void()> raise) {
  InchikiDispatcher::Invoke([self = shared_from_this(), raise = std::move(raise)] {
    if (!self->IsDisposed()) raise();
  });
}

void MasterDatumDownloader::PostProgress(int64_t recieved, int64_t total) {
  // One report waits at a time, so that a fast download doesn't flood the main thread.
  auto self = shared_from_this();
  auto raise = [self, recieved, total] {
    if (!self->IsDisposed()) self->OnDownloadProgess(int32_t(recieved), int32_t(total));
  };
  InchikiDispatcher::Invoke(raise, {}, self);
}

}
