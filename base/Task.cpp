#include "base/Task.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <deque>
#include <map>
#include <thread>

#include <time.h>

#include "base/Clock.h"
#include "base/Log.h"

namespace base {

namespace {

using std::chrono::milliseconds;

// A job that has waited this long for a thread finds all of them blocked, and gets a new one.
constexpr auto Patience = milliseconds(10);
// While the process computes, the threads may be busy instead of blocked, and more of them would only get in
// each other's way. But what computes may also be the drawing, so nobody waits longer than this many times.
constexpr int LongestPatience = 10;
// A thread without work for this long goes.
constexpr auto IdleTime = std::chrono::seconds(10);

// What all threads of this process have computed so far.
std::chrono::nanoseconds Computed() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

std::chrono::nanoseconds Duration(TimeSpan span) {
  // An hour at most, so that no sum overflows; whoever sleeps looks again.
  return std::chrono::nanoseconds(std::clamp<int64_t>(span.ticks, 0, TicksPerHour) * 100);
}

// Workers take jobs from one queue. The keeper starts further workers when the queue stands still because its
// workers wait and not because they compute, and hands over the jobs whose time has come. All threads are
// detached: the process can end while some of them wait for a server.
class Workers {
public:
  static Workers& Get() {
    static Workers& workers = *new Workers;
    return workers;
  }

  void Post(std::function<void()> job) {
    std::lock_guard lock(mutex_);
    jobs_.push_back(std::move(job));
    if (idle_ >= jobs_.size()) {
      work_.notify_one();
    } else if (threads_ < cores_) {
      Start();
    } else {
      keep_.notify_one();
    }
  }

  void PostAfter(TimeSpan span, std::function<void()> job) {
    auto time = Clock::Steady() + span;
    std::lock_guard lock(mutex_);
    timed_.emplace(time.ticks, std::move(job));
    keep_.notify_one();
  }

private:
  Workers() {
    std::thread([this] { Keep(); }).detach();
    Clock::SetTurned([] { Get().Wake(); });
    // Nothing new begins once the process has begun to end: what a job would use is being torn down.
    std::atexit([] { Get().Close(); });
  }

  void Wake() {
    std::lock_guard lock(mutex_);
    keep_.notify_one();
  }

  void Close() {
    std::lock_guard lock(mutex_);
    isClosed_ = true;
  }

  void Start() {
    ++threads_;
    std::thread([this] { Work(); }).detach();
  }

  void Work() {
    std::unique_lock lock(mutex_);
    for (;;) {
      ++idle_;
      bool hasWork = work_.wait_for(lock, IdleTime, [&] { return !jobs_.empty() && !isClosed_; });
      --idle_;
      if (!hasWork) {
        --threads_;
        return;
      }
      auto job = std::move(jobs_.front());
      jobs_.pop_front();
      ++taken_;
      lock.unlock();
      try {
        job();
      } catch (...) {
        Log::CurrentException("A job on the pool failed");
      }
      job = nullptr;
      lock.lock();
    }
  }

  void Keep() {
    std::unique_lock lock(mutex_);
    for (int waits = 0;;) {
      auto now = Clock::Steady();
      while (!timed_.empty() && timed_.begin()->first <= now.ticks) {
        jobs_.push_back(std::move(timed_.begin()->second));
        timed_.erase(timed_.begin());
        work_.notify_one();
      }
      if (!jobs_.empty() && !isClosed_) {
        uint64_t taken = taken_;
        auto computed = Computed();
        keep_.wait_for(lock, Patience, [&] { return jobs_.empty(); });
        bool isBusy = Computed() - computed > Patience * std::thread::hardware_concurrency() * 3 / 4;
        bool isStuck = !jobs_.empty() && taken_ == taken;
        waits = isStuck ? waits + 1 : 0;
        if (isStuck && (!isBusy || waits >= LongestPatience)) {
          Start();
          waits = 0;
        }
      } else if (timed_.empty()) {
        keep_.wait(lock);
      } else {
        keep_.wait_for(lock, Duration(Clock::RealTime({timed_.begin()->first - now.ticks})));
      }
    }
  }

  std::mutex mutex_;
  std::condition_variable work_, keep_;
  std::deque<std::function<void()>> jobs_;
  // By the time at which they are due; equal times keep their order.
  std::multimap<int64_t, std::function<void()>> timed_;
  const size_t cores_ = std::max(std::thread::hardware_concurrency(), 4u);
  size_t threads_ = 0, idle_ = 0;
  uint64_t taken_ = 0;
  bool isClosed_ = false;
};

}

void detail::CallBack(const std::function<void()>& callback) {
  try {
    callback();
  } catch (...) {
    Log::CurrentException("What was to follow a task failed");
  }
}

void Pool::Post(std::function<void()> job) { Workers::Get().Post(std::move(job)); }
void Pool::PostAfter(TimeSpan span, std::function<void()> job) {
  Workers::Get().PostAfter(span, std::move(job));
}

struct Cancellation::State {
  std::mutex mutex;
  std::condition_variable changed;
  std::atomic<bool> cancelled = false;
  std::map<uint64_t, std::function<void()>> callbacks;
  uint64_t last = 0;
  // The callback that runs just now, and where.
  uint64_t running = 0;
  std::thread::id canceller;
};

Cancellation::Cancellation() : state_(std::make_shared<State>()) {}

void Cancellation::Cancel() const {
  auto state = state_;
  std::unique_lock lock(state->mutex);
  if (state->cancelled.exchange(true)) return;
  state->canceller = std::this_thread::get_id();
  state->changed.notify_all();
  while (!state->callbacks.empty()) {
    auto next = state->callbacks.extract(state->callbacks.begin());
    state->running = next.key();
    lock.unlock();
    try {
      next.mapped()();
    } catch (...) {
      Log::CurrentException("A callback on cancelling failed");
    }
    next.mapped() = nullptr;
    lock.lock();
    state->running = 0;
    state->changed.notify_all();
  }
}

bool Cancellation::IsCancelled() const { return state_->cancelled; }

uint64_t Cancellation::OnCancel(std::function<void()> callback) const {
  {
    std::lock_guard lock(state_->mutex);
    if (!state_->cancelled) {
      state_->callbacks.emplace(++state_->last, std::move(callback));
      return state_->last;
    }
  }
  callback();
  return 0;
}

void Cancellation::Forget(uint64_t callback) const {
  std::unique_lock lock(state_->mutex);
  if (!callback || state_->callbacks.erase(callback) || state_->canceller == std::this_thread::get_id())
    return;
  state_->changed.wait(lock, [&] { return state_->running != callback; });
}

bool Cancellation::Sleep(TimeSpan span) const {
  auto state = state_;
  auto isOver = std::make_shared<bool>(false);
  Pool::PostAfter(span, [state, isOver] {
    std::lock_guard lock(state->mutex);
    *isOver = true;
    state->changed.notify_all();
  });
  std::unique_lock lock(state->mutex);
  state->changed.wait(lock, [&] { return *isOver || state->cancelled; });
  return !state->cancelled;
}

void ManualResetEvent::Set() {
  std::lock_guard lock(mutex_);
  set_ = true;
  changed_.notify_all();
}

void ManualResetEvent::Reset() {
  std::lock_guard lock(mutex_);
  set_ = false;
}

bool ManualResetEvent::IsSet() const {
  std::lock_guard lock(mutex_);
  return set_;
}

void ManualResetEvent::Wait() const {
  std::unique_lock lock(mutex_);
  changed_.wait(lock, [&] { return set_; });
}

bool ManualResetEvent::WaitFor(TimeSpan span) const {
  auto end = std::chrono::steady_clock::now() + Duration(span);
  std::unique_lock lock(mutex_);
  return changed_.wait_until(lock, end, [&] { return set_; });
}

}
