#pragma once

// Hands work from any thread to the main one, which runs what is queued once a frame, in the order in which
// it came. A job that tells the same thing again and again is queued with an identifier: while it waits,
// further ones are dropped.
//
//   InchikiDispatcher::Invoke([=] { bar->SetValue(received); }, {}, download);
//
// The scene object "Dispatcher" calls Update each frame, and its end is the dispatcher's.

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Any.h"

namespace ツール {

// A job takes the state that it was queued with, or nothing.
class JobDelegaty {
public:
  JobDelegaty(std::nullptr_t) {}
  template <class Function>
    requires std::is_invocable_v<Function&, const base::Any&> || std::is_invocable_v<Function&>
  JobDelegaty(Function function) {
    if constexpr (std::is_invocable_v<Function&, const base::Any&>) {
      function_ = std::move(function);
    } else {
      function_ = [function = std::move(function)](const base::Any&) mutable { function(); };
    }
  }

  void operator()(const base::Any& state) const {
    if (function_) function_(state);
  }

private:
  std::function<void(const base::Any&)> function_;
};

class InchikiDispatcher {
public:
  // Told apart by the object, not by its value. It is kept alive while its job waits.
  using Identifier = std::shared_ptr<const void>;

  // On the main thread, at the program's start. Does nothing while there is a dispatcher.
  static void CreateInstance();
  static std::shared_ptr<InchikiDispatcher> Instance();

  // Throw std::logic_error without a dispatcher, and the second for an identifier that is null. While
  // dispatching is stopped, jobs are dropped.
  static void Invoke(JobDelegaty job, base::Any state = {});
  static void Invoke(JobDelegaty job, base::Any state, Identifier identifier);
  static void ﾃﾞｽﾊﾟｯﾁ(JobDelegaty job) { Invoke(std::move(job)); }
  static void StopDispatch(bool stop) { stopDispatch_ = stop; }

  void Schedule(JobDelegaty job, base::Any state = {});
  void Schedule(JobDelegaty job, base::Any state, Identifier identifier);

  // Runs what was queued before; what a job queues itself waits for the next frame. A job that throws is
  // logged, and the next one runs. Once dispatching has been stopped, the rest is dropped.
  void Update();

  // "End": runs all that is left, then the dispatcher is gone. What a job throws comes out of here, and the
  // dispatcher stays.
  static void 終了();
  // Without running anything.
  static void Destroy();

private:
  struct JobHolder {
    std::shared_ptr<const void> Identifier;
    base::Any State;
    JobDelegaty Delegaty;
  };

  static inline std::atomic<bool> stopDispatch_ = false;

  // A job that 終了 runs may queue another one.
  std::recursive_mutex mutex_;
  std::vector<JobHolder> jobs_;
};

}
