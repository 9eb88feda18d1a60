/*
 * Adds up running time in elapsed_ and logs it in whole milliseconds; started_ means something
 * only while isRunning_ is set.
 */
#include "core/Tools/Debug/DebugStopWatch.h"

namespace ツール {

void DebugStopWatch::Start() {
  // A second Start without a Stop keeps the first starting time.
  if (!std::exchange(isRunning_, true)) started_ = base::Clock::Steady();
}
void DebugStopWatch::Stop() {
  if (std::exchange(isRunning_, false)) elapsed_ = elapsed_ + (base::Clock::Steady() - started_);
}
int64_t DebugStopWatch::Milliseconds() const {
  // The span still running is counted too, so CheckPoint needn't stop the watch.
  auto running = isRunning_ ? base::Clock::Steady() - started_ : base::TimeSpan();
  return (elapsed_ + running).ticks / base::TicksPerMillisecond;
}

void DebugStopWatch::Feed() {
  Stop();
  base::Log::Info(base::Format("===== {0}{1} {2} msec =====", Tag(), caller_.ToString(), Milliseconds()));
}
void DebugStopWatch::CheckPoint(const base::Text& m, Place place) {
  base::Log::Info(base::Format(" **** {0}{1} [{2}] {3} msec ****", Tag(), CallerInfo(place).ToString(), m,
                               Milliseconds()));
}

}
