#pragma once

#include "engine/Core/Loop.h"

namespace engine {

// For a moment whatever a click has changed takes no other one: the second click of a double click is meant
// for what was there before.
class ClickPause {
public:
  static constexpr double Seconds = 0.4;

  void Begin() { overAt_ = Loop::Time() + Seconds, overIn_ = Loop::FrameNumber() + Frames; }
  bool IsOver() const { return Loop::Time() >= overAt_ && Loop::FrameNumber() >= overIn_; }

private:
  // On a slow machine the change has been drawn by then.
  static constexpr int Frames = 2;

  double overAt_ = 0;
  uint64_t overIn_ = 0;
};

}
