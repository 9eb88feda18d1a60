#include "engine/Core/Scheduler.h"

#include <new>

#include "base/Log.h"
#include "engine/Core/Loop.h"

namespace engine::detail {

Scheduler& Scheduler::Get() {
  static auto* scheduler = new Scheduler;
  return *scheduler;
}

void Scheduler::Start(RoutineState& state, Component* owner) {
  if (owner && owner->ended_) {
    state.status = RoutineStatus::Stopped;
    return state.DropFrame();
  }
  state.owner = owner;
  if (owner) ++owner->routines_;
  state.next = state.frame;
  state.place = uint32_t(entries_.size());
  entries_.push_back({&state, {}, 0, 0});
  Run(state.place);
}

void Scheduler::Run(std::size_t place) {
  RoutineState& state = *entries_[place].state;
  entries_[place].frame = Loop::FrameNumber();
  entries_[place].pass = pass_;
  entries_[place].wait = {};
  state.status = RoutineStatus::Stepping;
  ++depth_;
  auto* outer = std::exchange(running_, &state);
  state.next.resume();
  running_ = outer;
  --depth_;
  if (state.status == RoutineStatus::Ended) {
    Finish(state, RoutineStatus::Ended);
  } else if (state.stopAsked) {
    Finish(state, RoutineStatus::Stopped);
  } else {
    state.status = RoutineStatus::Waiting;
  }
}

void Scheduler::Finish(RoutineState& state, RoutineStatus status) {
  state.status = status;
  entries_[state.place].state = nullptr;
  hasGaps_ = true;
  if (state.owner) --state.owner->routines_;
  state.owner = nullptr;
  // The state outlives what follows, whatever the routine's locals and the waiting ones do with their
  // handles.
  state.Hold();
  if (state.error && !state.watchers) {
    Loop::Guard("running a routine", [&] { std::rethrow_exception(state.error); });
  }
  if (status == RoutineStatus::Stopped || !state.keepsResult) state.DropFrame();
  if (state.watchers) {
    for (std::size_t i = 0; i < entries_.size(); ++i) {
      if (entries_[i].state && entries_[i].wait.subject == &state &&
          entries_[i].wait.kind == WaitKind::Routine)
        Run(i);
    }
  }
  state.Release();
}

void Scheduler::Stop(RoutineState& state) {
  if (state.status == RoutineStatus::Stepping) {
    state.stopAsked = true;
  } else if (state.status == RoutineStatus::Waiting) {
    Finish(state, RoutineStatus::Stopped);
  }
}

void Scheduler::StopAll(Component& owner) {
  for (std::size_t i = 0; i < entries_.size() && owner.routines_; ++i) {
    if (entries_[i].state && entries_[i].state->owner == &owner) Stop(*entries_[i].state);
  }
}

void Scheduler::Step(bool frameEnd) {
  ++pass_;
  double game = GameTime(), real = RealTime();
  uint64_t frame = Loop::FrameNumber();
  for (std::size_t i = 0, count = entries_.size(); i < count; ++i) {
    Entry& entry = entries_[i];
    if (!entry.state || entry.state->status != RoutineStatus::Waiting) continue;
    if ((entry.wait.kind == WaitKind::FrameEnd) != frameEnd) continue;
    // One step a frame; who came to the end of this frame while it was ending waits for the next one's.
    if (frameEnd ? entry.pass == pass_ : entry.frame == frame) continue;
    switch (entry.wait.kind) {
    case WaitKind::Frame:
    case WaitKind::FrameEnd: break;
    case WaitKind::GameTime:
      if (entry.wait.due > game) continue;
      break;
    case WaitKind::RealTime:
      if (entry.wait.due > real) continue;
      break;
    case WaitKind::Condition: {
      // The condition lies in the routine's own frame: nobody may stop the routine under it.
      RoutineState& state = *entry.state;
      Wait wait = entry.wait;
      state.status = RoutineStatus::Stepping;
      bool ready = wait.ready(wait.subject);
      state.status = RoutineStatus::Waiting;
      if (state.stopAsked) Finish(state, RoutineStatus::Stopped);
      if (!ready) continue;
      break;
    }
    case WaitKind::Routine: continue;
    }
    if (entries_[i].state) Run(i);
  }
  Compact();
}

void Scheduler::Compact() {
  if (!hasGaps_ || depth_) return;
  std::size_t kept = 0;
  for (Entry& entry : entries_) {
    if (!entry.state) continue;
    entry.state->place = uint32_t(kept);
    entries_[kept++] = entry;
  }
  entries_.resize(kept);
  hasGaps_ = false;
}

void Scheduler::Reset() {
  for (std::size_t i = 0; i < entries_.size(); ++i) {
    if (entries_[i].state) Stop(*entries_[i].state);
  }
  Compact();
}

void RoutineState::DropFrame() {
  if (!hasFrame) return;
  Hold();
  frame.destroy();
  Release();
}

void RoutineState::Release() {
  if (--references) return;
  if (hasFrame) {
    if (IsOver()) DropFrame();
    return;
  }
  this->~RoutineState();
  ::operator delete(this, std::align_val_t(alignof(RoutineState)));
}

void* PromiseBase::operator new(std::size_t size) {
  void* memory = ::operator new(sizeof(RoutineState) + size, std::align_val_t(alignof(RoutineState)));
  return new (memory) RoutineState + 1;
}

// Called at the end of DropFrame, which holds the state and lets it go.
void PromiseBase::operator delete(void* frame, std::size_t) {
  static_cast<RoutineState*>(frame)[-1].hasFrame = false;
}

std::coroutine_handle<> PromiseBase::End::await_suspend(std::coroutine_handle<> frame) noexcept {
  auto& state = RoutineState::Of(frame);
  if (state.awaiting) return state.awaiting;
  state.status = RoutineStatus::Ended;
  return std::noop_coroutine();
}

void SetWait(std::coroutine_handle<> waiting, Wait wait) {
  RoutineState& top = *RoutineState::Of(waiting).top;
  top.next = waiting;
  Scheduler::Get().Suspend(top, wait);
}

void StartChain(RoutineState& state, Component* owner) {
  state.Hold();
  Scheduler::Get().Start(state, owner);
}

void StopChain(RoutineState& state) { Scheduler::Get().Stop(state); }
double GameTime() { return Loop::Time(); }
double RealTime() { return Loop::RealTime(); }

}
