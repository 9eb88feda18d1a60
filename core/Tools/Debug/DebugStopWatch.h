#pragma once

#include <memory>
#include <string>
#include <utility>

#include "base/Clock.h"
#include "core/Tools/Debug/Debuggen.h"

namespace ツール {

// Measures a piece of code and writes the milliseconds to the log, under a tag when it has one.
class DebugStopWatch {
public:
  using Place = base::Log::Place;

  explicit DebugStopWatch(bool start = false, Place place = Place::current())
      : DebugStopWatch(base::Text(), start, place) {}
  // Without this one a literal would pass for `start`.
  explicit DebugStopWatch(const char* tag, bool start = false, Place place = Place::current())
      : DebugStopWatch(base::Text(tag), start, place) {}
  explicit DebugStopWatch(base::Text tag, bool start = false, Place place = Place::current())
      : caller_(place), tag_(std::move(tag)) {
    if (start) Start();
  }

  // Time adds up over several starts.
  void Start();
  void Stop();
  // Stops, and writes the time.
  void Feed();
  // Writes the time so far, under the caller's own place.
  void CheckPoint(const base::Text& m, Place place = Place::current());
  void Dispose() {}

private:
  int64_t Milliseconds() const;
  std::string Tag() const { return tag_.IsNull() ? "" : "[" + tag_.Str() + "] "; }

  CallerInfo caller_;
  base::Text tag_;
  base::TimeSpan elapsed_;
  base::TimeSpan started_;
  bool isRunning_ = false;
};

}

namespace Vorn {

// What wraps a block to be timed. The factory hands out none, so that the blocks cost nothing.
class BenchMark {
public:
  static std::unique_ptr<BenchMark> New(const base::Text&) { return nullptr; }
  explicit BenchMark(base::Text descr) : label(std::move(descr)), started(base::Clock::Steady()) {}
  void Feed() {}
  void Dispose() {}

  const base::Text label;
  const base::TimeSpan started;
};

}
