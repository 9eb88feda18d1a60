#pragma once

// Steps the routines. Their waits lie side by side in one list, so that thousands of waiting ones cost
// little.

#include <cstdint>
#include <vector>

#include "engine/Core/Routine.h"

namespace engine::detail {

class Scheduler {
public:
  static Scheduler& Get();

  void Start(RoutineState& state, Component* owner);
  void Stop(RoutineState& state);
  void StopAll(Component& owner);
  void Suspend(RoutineState& top, Wait wait) { entries_[top.place].wait = wait; }
  // One step for each routine whose wait is over; `frameEnd` is for those that wait for the end of the frame.
  void Step(bool frameEnd);
  void Reset();
  Component* RunningOwner() const { return running_ ? running_->owner : nullptr; }

private:
  struct Entry {
    RoutineState* state;
    Wait wait;
    uint64_t frame;
    uint64_t pass;
  };

  void Run(std::size_t place);
  void Finish(RoutineState& state, RoutineStatus status);
  void Compact();

  std::vector<Entry> entries_;
  // The innermost one that is taking a step.
  RoutineState* running_ = nullptr;
  uint64_t pass_ = 0;
  int depth_ = 0;
  bool hasGaps_ = false;
};

}

namespace engine {

// Whose routine is taking this step: null outside of routines, and in one that was started without an owner.
inline Component* RoutineOwner() { return detail::Scheduler::Get().RunningOwner(); }

}
