#pragma once

// Runs the background downloader along with the frames, and hands finished downloads to the main thread:
// every tenth frame at most, 21 of them at once, so that a full download never holds a frame up.

#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>

#include "client/Loader/BackgroundDownloadInfo.h"

namespace Vorn {

class BackgroundDownloaderDispatcher_IE {
public:
  // Joins the frames. Once, at the program's start.
  static void Rubynize();
  // A download has ended. Any thread.
  static void AddJob(BackgroundDownloadJob job);

  // One frame.
  static void Update();
  // The program ends: nothing more is started or handed back.
  static void OnApplicationQuit();

private:
  static void Dispatch();

  static inline std::mutex mutex_;
  static inline std::deque<BackgroundDownloadJob> jobs_;
  static inline int32_t frameKount_ = 0;
  // The loop forgets its systems when it is reset.
  static inline std::weak_ptr<const void> hook_;
};

}
