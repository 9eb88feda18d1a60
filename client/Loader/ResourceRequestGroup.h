#pragma once

// The files that a scene can't do without. It names them all, hands the group to the downloader, and waits
// until each of them is on the device or one has failed:
//
//   auto group = std::make_shared<ResourceRequestGroup>();
//   group->Add("sprite/item", [](auto status, auto& filePath) { … });
//   BackgroundDownloader::Instance()->ScheduleResourceRequest(group);
//   co_await engine::Until([group] { return !group->KeepWaiting(); });
//   if (group->State() == ResourceRequestGroup::RequestState::Completed) group->ProcessCallbacks();
//
// While it downloads, the full download pauses. Names are added, and callbacks run, on the main thread;
// workers report what has come.

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "client/Loader/BackgroundDownloadInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// Bit 31 tells a failure.
ENUM_OF(ResourceRequestStatus, uint32_t, Success = 0, Failed = 0x80000000, UnknownResource = 0x80000002,
        DownloadFailed = 0x80000004)

// `filePath` is where the file lies; absent after a failure.
using ResourceRequestDelegaty = std::function<void(ResourceRequestStatus status, const base::Text& filePath)>;

class ResourceRequestGroup : public std::enable_shared_from_this<ResourceRequestGroup> {
public:
  MEMBER_ENUM(RequestState, None, Downloading, Completed, Failed)

  // Throws std::runtime_error for what isn't published. The name's ending may be left out.
  void Add(const std::string& name, ResourceRequestDelegaty delegaty = nullptr);

  // Files that were added, whether they lie here already or not.
  int32_t RequestCnt() const;
  RequestState State() const;
  bool IsCompleteOrFail() const { return State() >= RequestState::Completed; }
  bool KeepWaiting() const;
  std::string ErrorMassage() const;
  // Downloads still outstanding, and all of them; bytes received, and all of them.
  int32_t Remain() const;
  int32_t Total() const;
  int64_t CurrentDownloadSize() const;
  int64_t TotalDownloadSize() const;
  // Before the group is scheduled: the sum of the expected sizes, and half as much again.
  int64_t InaccurateTotalDownloadSize() const;
  int64_t CalcApproxDownloadSize() const { return int64_t(float(InaccurateTotalDownloadSize()) * 1.5f); }

  // Tells everybody who has added a file where it lies. Throws unless the group is completed.
  void ProcessCallbacks();
  // The same, one each frame. Throws out of the routine.
  engine::Routine<> ProcessCallbacks_Routine() { return Deliver(shared_from_this()); }

  // Has workers unseal the files, which would else cost the frame that first asks for one. Ends when they are
  // done. Throws out of the routine unless the group is completed.
  engine::Routine<> Unseal() { return UnsealAll(shared_from_this()); }

  // For the downloader. The group becomes Downloading, or Completed when there is nothing to fetch.
  void PrepareSchedule();
  // "Tea": the next download; null when all have been handed out.
  BackgroundDownloadJob お茶();
  void Abort();

private:
  struct ぉ {
    std::string Key;
    base::Text FilePath;
    ResourceRequestDelegaty Delegaty;
    bool IsBundle = false;
  };

  std::vector<ぉ> CompletedRequests() const;
  static engine::Routine<> Deliver(std::shared_ptr<ResourceRequestGroup> self);
  static engine::Routine<> UnsealAll(std::shared_ptr<ResourceRequestGroup> self);
  void OnSuccess(ぉ request, const BackgroundDownloadInfo& info);
  void OnFailed(const BackgroundDownloadInfo& info);
  void PostComplete();

  mutable std::mutex mutex_;
  std::deque<std::pair<ぉ, BackgroundDownloadJob>> requestQueue_;
  // In the order in which they completed.
  std::vector<ぉ> completeRequests_;
  RequestState state_ = RequestState::None;
  std::string errorMassage_;
  int32_t remainItems_ = 0, totalItems_ = 0;
  int64_t totalSize_ = 0, recievedSize_ = 0;
};

}
