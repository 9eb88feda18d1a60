#pragma once

// Keeps the device's copy of the master archive the same as the one that the content server publishes:
//
//   StartDownload   reads "master_datum.info" and compares its hash with the local file's
//   equal           OnCompleteCheckList(false), OnDownloadComplete
//   else            OnCompleteCheckList(true), OnDownloadProgess…, OnDownloadComplete or OnError
//
// The work runs on a worker. Its outcome comes as events on the main thread, through the dispatcher; only
// OnSizeRecieved is raised where it happens. After OnDownloadComplete a worker opens the archive
// (MuastingMasterHolder) and fills the tables (MasterDataCollection::Initialize).

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Task.h"
#include "base/Text.h"
#include "core/Master/ArchiveInfo.h"
#include "core/Tools/Handlers.h"

namespace Vorn {

struct DownloadInfo {
  std::string Url;
  // In the master folder.
  std::string FileName;
  uint32_t Hash = 0;
  bool operator==(const DownloadInfo&) const = default;
};

// Made with std::make_shared: a run keeps its downloader alive.
class MasterDatumDownloader : public std::enable_shared_from_this<MasterDatumDownloader> {
public:
  static constexpr const char* Master_WAV = "Master.wav";
  static constexpr const char* InfoName = "master_datum.info";

  // The folder of the archive; set once at the program's start.
  static inline std::string MDDirectory;
  static void PathInitialize();
  // A table's record from the opened archive; absent without one.
  static base::List<uint8_t> Load(std::string_view name);
  // Removes the files in the folder, so that the next check downloads the archive again.
  static void DeleteDownloadDatum();

  // Checks against the archive below that address. A run under way is cancelled first, and the new one begins
  // when it has ended; with `r` the call is refused instead. False when refused, as while a cancellation is
  // pending.
  bool StartDownload(const std::string& remoteUrl, bool r);
  // A cancelled run raises no OnError, and no OnDownloadComplete for what it was downloading.
  void Cancel();
  // Cancels, and raises no more events.
  void Dispose();

  // Something has to be downloaded.
  ツール::Handlers<void(bool)> OnCompleteCheckList;
  // The length of the information file.
  ツール::Handlers<void(int32_t)> OnSizeRecieved;
  // Received and total bytes.
  ツール::Handlers<void(int32_t, int32_t)> OnDownloadProgess;
  ツール::Handlers<void()> OnError, OnDownloadComplete;

  bool HaveDownloadTarget() const { return DownloadTargetNum() > 0; }
  int32_t DownloadTargetNum() const;
  // How many files have been written so far.
  int32_t DownloadCompleteNum() const;
  // The full path of the local archive, known since the first check.
  std::string MasterDatum() const;

private:
  using Token = base::Cancellation;
  MEMBER_ENUM(DOWNLOAD_RESULT, SUCCESS, FAILED)

  void Work(const std::string& remoteUrl, const Token& token);
  DOWNLOAD_RESULT Check(const std::string& remoteUrl, const Token& token);
  // Compares the published archive with the local one and lists what is to be fetched.
  void ListTargets(const std::string& remoteUrl, const ArchiveInfo& info);
  DOWNLOAD_RESULT Download(const Token& token);
  void WriteAndVerify(const DownloadInfo& target, std::span<const uint8_t> body);
  // On the main thread, unless the downloader has been disposed by then.
  void Post(std::function<void()> raise);
  void PostProgress(int64_t recieved, int64_t total);
  bool IsDisposed() const;

  mutable std::mutex mutex_;
  // Of the run under way; none without one.
  std::optional<Token> tokenSource_;
  std::shared_ptr<base::ManualResetEvent> ended_;
  bool isAborted_ = false;
  bool isDisposed_ = false;
  std::vector<DownloadInfo> targets_;
  int32_t completed_ = 0;
  std::string masterDatum_;
};

}
