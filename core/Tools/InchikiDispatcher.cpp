#include "core/Tools/InchikiDispatcher.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "base/Log.h"

namespace ツール {
namespace {

// Whoever uses the dispatcher holds it for that long, so it may be destroyed at any moment.
struct Live {
  std::mutex mutex;
  std::shared_ptr<InchikiDispatcher> instance;
};

Live& TheLive() {
  static auto& live = *new Live;
  return live;
}

std::shared_ptr<InchikiDispatcher> Require() {
  if (auto instance = InchikiDispatcher::Instance()) return instance;
  throw std::logic_error("InchikiDispatcher.CreateInstance()が呼ばれてない!!!");
}

}

std::shared_ptr<InchikiDispatcher> InchikiDispatcher::Instance() {
  std::lock_guard lock(TheLive().mutex);
  return TheLive().instance;
}

void InchikiDispatcher::CreateInstance() {
  std::lock_guard lock(TheLive().mutex);
  if (TheLive().instance) return;
  stopDispatch_ = false;
  TheLive().instance = std::make_shared<InchikiDispatcher>();
}

void InchikiDispatcher::Destroy() {
  // It goes outside the lock: what its jobs hold may ask for a dispatcher while it dies.
  std::shared_ptr<InchikiDispatcher> last;
  std::lock_guard lock(TheLive().mutex);
  last.swap(TheLive().instance);
}

void InchikiDispatcher::Invoke(JobDelegaty job, base::Any state) {
  if (!stopDispatch_) Require()->Schedule(std::move(job), std::move(state));
}
void InchikiDispatcher::Invoke(JobDelegaty job, base::Any state, Identifier identifier) {
  if (!stopDispatch_) Require()->Schedule(std::move(job), std::move(state), std::move(identifier));
}

void InchikiDispatcher::Schedule(JobDelegaty job, base::Any state) {
  if (stopDispatch_) return;
  std::lock_guard lock(mutex_);
  jobs_.push_back({nullptr, std::move(state), std::move(job)});
}
void InchikiDispatcher::Schedule(JobDelegaty job, base::Any state, Identifier identifier) {
  if (stopDispatch_) return;
  if (!identifier) throw std::logic_error("identifier はnull禁止");
  std::lock_guard lock(mutex_);
  if (std::ranges::find(jobs_, identifier, &JobHolder::Identifier) != jobs_.end()) return;
  jobs_.push_back({std::move(identifier), std::move(state), std::move(job)});
}

void InchikiDispatcher::Update() {
  std::vector<JobHolder> jobs;
  {
    std::lock_guard lock(mutex_);
    jobs.swap(jobs_);
  }
  for (auto& job : jobs) {
    if (stopDispatch_) return;
    try {
      job.Delegaty(job.State);
    } catch (...) {
      base::Log::CurrentException("A queued job failed");
    }
  }
}

void InchikiDispatcher::終了() {
  auto instance = Instance();
  if (!instance) return;
  {
    std::lock_guard lock(instance->mutex_);
    for (auto& job : std::exchange(instance->jobs_, {})) job.Delegaty(job.State);
  }
  Destroy();
}

}
