/*
 * Carries finished downloads from the workers to the main thread and gives the downloader its
 * turns. Workers put jobs in a locked queue; Update, called by the loop, counts frames, asks for a
 * new request at some and empties part of the queue at others. Rubynize must have run before any
 * of this happens.
 */
#include "client/Loader/BackgroundDownloaderDispatcher.h"

#include <vector>

#include "client/Loader/BackgroundDownloader.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "core/Tools/InchikiDispatcher.h"
#include "engine/Core/Loop.h"
#include "engine/Input/Input.h"

namespace Vorn {

namespace {

constexpr int32_t FramesToSchedule = 4, FramesToDispatch = 10;
constexpr std::size_t MostJobs = 21;

}

void BackgroundDownloaderDispatcher_IE::Rubynize() {
  // The function given to the loop owns the hook. While it lives, a second call does nothing; once
  // the loop has dropped it, the call joins again.
  if (!hook_.expired()) return;
  auto hook = std::make_shared<int>();
  hook_ = hook;
  engine::Loop::On(engine::Phase::Jobs, [hook] { Update(); });
  engine::Input::Happened().Add(hook, [](const engine::WindowEvent& event) {
    if (event.kind == engine::WindowEvent::Kind::Quit) OnApplicationQuit();
  });
}

void BackgroundDownloaderDispatcher_IE::AddJob(BackgroundDownloadJob job) {
  std::lock_guard lock(mutex_);
  jobs_.push_back(std::move(job));
}

void BackgroundDownloaderDispatcher_IE::Update() {
  ++frameKount_;
  auto downloader = BackgroundDownloader::Instance();
  if (frameKount_ % FramesToSchedule == 0 && downloader) downloader->RequestSchedule();
  // The count goes back to 0 only when jobs were waiting. After a quiet time it is far past 10, so
  // a new job is handed back in the next frame. Under steady load requests start at frames 4, 8,
  // 14 and 18, since frame 10 begins the count anew.
  if (frameKount_ >= FramesToDispatch) Dispatch();
}

void BackgroundDownloaderDispatcher_IE::Dispatch() {
  std::vector<BackgroundDownloadJob> candidate;
  {
    std::lock_guard lock(mutex_);
    if (jobs_.empty()) return;
    frameKount_ = 0;
    bool isMarker = false;
    // A marker ends the batch, and what lies behind it waits for the next. Of 25 plain jobs, 21 go
    // now and 4 later.
    while (!isMarker && candidate.size() < MostJobs && !jobs_.empty()) {
      isMarker = jobs_.front()->DipatchCompleteEvent;
      candidate.push_back(std::move(jobs_.front()));
      jobs_.pop_front();
    }
  }
  // Runs without the lock. Complete takes the downloader's mutex, and OnEnded holds that one while
  // it calls AddJob: holding both here in the opposite order could block the two threads for good.
  for (auto& job : candidate) {
    engine::Loop::Guard("After a download", [&] {
      if (job->DipatchCompleteEvent) {
        if (auto downloader = BackgroundDownloader::Instance()) downloader->Complete(*job);
        return;
      }
      auto& callback =
          job->ErrorCode == ツール::QueltoHttpError::None ? job->SuccessCallback : job->FailCallback;
      if (callback) callback(*job);
    });
  }
}

void BackgroundDownloaderDispatcher_IE::OnApplicationQuit() {
  ツール::InchikiDispatcher::StopDispatch(true);
  {
    std::lock_guard lock(mutex_);
    jobs_.clear();
  }
  // Waiting downloads are dropped before the running ones are aborted, so none of them can take a
  // place that becomes free.
  if (auto downloader = BackgroundDownloader::Instance()) downloader->CancelDownload();
  ツール::QueltoHttpRequestPool::ﾃﾞｽ蔵().AbortAll();
}

}
