#pragma once

// Work on other threads. Run hands a function to the pool and returns its task; the main thread asks a task
// whether it is done (a routine awaits it), workers may wait for it. What the function throws comes out of
// Result.

#include <atomic>
#include <condition_variable>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Time.h"

namespace base {

// A pool that grows while its threads block and lets them go when they idle.
class Pool {
public:
  static void Post(std::function<void()> job);
  // After `span` by the Clock.
  static void PostAfter(TimeSpan span, std::function<void()> job);
};

struct Cancelled : std::exception {
  const char* what() const noexcept override { return "The work was cancelled"; }
};

// One side cancels, the others ask or are called. Copies share the state. Callbacks run on the cancelling
// thread, or at once when it is too late to wait.
class Cancellation {
public:
  Cancellation();
  void Cancel() const;
  bool IsCancelled() const;
  void ThrowIfCancelled() const {
    if (IsCancelled()) throw Cancelled();
  }
  uint64_t OnCancel(std::function<void()> callback) const;
  void Forget(uint64_t callback) const;
  // Sleeps by the Clock; returns false when cancelled before the end.
  bool Sleep(TimeSpan span) const;

private:
  struct State;
  std::shared_ptr<State> state_;
};

class ManualResetEvent {
public:
  explicit ManualResetEvent(bool set = false) : set_(set) {}
  void Set();
  void Reset();
  bool IsSet() const;
  void Wait() const;
  // Machine time; returns whether the event was set.
  bool WaitFor(TimeSpan span) const;

private:
  mutable std::mutex mutex_;
  mutable std::condition_variable changed_;
  bool set_;
};

namespace detail {

// What a callback throws concerns neither the work nor the other callbacks: it is logged.
void CallBack(const std::function<void()>& callback);

template <class T> struct TaskState {
  using Stored = std::conditional_t<std::is_void_v<T>, bool, T>;
  std::mutex mutex;
  std::condition_variable done;
  std::atomic<bool> finished = false;
  std::optional<Stored> value;
  std::exception_ptr error;
  std::vector<std::function<void()>> next;

  void Finish(std::optional<Stored> result, std::exception_ptr failure) {
    std::vector<std::function<void()>> callbacks;
    {
      std::lock_guard lock(mutex);
      if (finished) return;
      value = std::move(result);
      error = failure;
      finished = true;
      callbacks.swap(next);
      done.notify_all();
    }
    for (auto& callback : callbacks) CallBack(callback);
  }
};

}

template <class T = void> class Task {
public:
  using Type = T;

  Task() = default;
  bool IsEmpty() const { return !state_; }
  bool IsDone() const { return state_ && state_->finished; }
  bool IsFaulted() const { return IsDone() && state_->error; }
  void Wait() const {
    std::unique_lock lock(state_->mutex);
    state_->done.wait(lock, [&] { return state_->finished.load(); });
  }
  // Waits, then hands over what the work returned or threw.
  T Result() const {
    Wait();
    if (state_->error) std::rethrow_exception(state_->error);
    if constexpr (!std::is_void_v<T>) return *state_->value;
  }
  std::exception_ptr Error() const { return state_->error; }
  // Runs on the thread that ends the task, or at once when it has ended.
  void Then(std::function<void()> callback) const {
    {
      std::lock_guard lock(state_->mutex);
      if (!state_->finished) {
        state_->next.push_back(std::move(callback));
        return;
      }
    }
    detail::CallBack(callback);
  }

private:
  template <class> friend class Promise;
  std::shared_ptr<detail::TaskState<T>> state_;
};

// The other end of a task, for work that ends in a callback. The first outcome counts.
template <class T = void> class Promise {
public:
  Promise() { task_.state_ = std::make_shared<detail::TaskState<T>>(); }
  Task<T> GetTask() const { return task_; }
  void Set() const
    requires std::is_void_v<T>
  {
    task_.state_->Finish(true, nullptr);
  }
  void Set(auto&& value) const
    requires(!std::is_void_v<T>)
  {
    task_.state_->Finish(std::forward<decltype(value)>(value), nullptr);
  }
  void Fail(std::exception_ptr error) const { task_.state_->Finish(std::nullopt, error); }

private:
  Task<T> task_;
};

template <class Function> auto Run(Function function) -> Task<std::invoke_result_t<Function&>> {
  using T = std::invoke_result_t<Function&>;
  Promise<T> promise;
  // Shared, since a job must be copyable and the function need not be.
  auto work = std::make_shared<Function>(std::move(function));
  Pool::Post([promise, work] {
    try {
      if constexpr (std::is_void_v<T>) {
        (*work)();
        promise.Set();
      } else {
        promise.Set((*work)());
      }
    } catch (...) {
      promise.Fail(std::current_exception());
    }
  });
  return promise.GetTask();
}

}
