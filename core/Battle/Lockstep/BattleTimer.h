#pragma once

#include "base/Time.h"

namespace Battle {

// The battle's clock counts fifteen ticks a second. It says how many are due; how far the battle may go is
// the hub's word (BattleData::Update).
class BattleTimer {
public:
  static constexpr int32_t TPS = 15;
  static constexpr double TickInterval = 1.0 / TPS; // seconds
  // A client asks the hub for more time when it is that close to the end of what it may run.
  static constexpr int32_t HarmonizeInterval = 3;
  // A clock that lags further behind jumps.
  static constexpr int32_t AllowableDelayTickCount = 6;
  // The hub stamps commands that far ahead of its clock: a tick, rounded up. So none falls into a tick that
  // its latest answer has already let somebody run.
  static constexpr base::TimeSpan CommandLead{base::TicksPerSecond / TPS + 1};

  // When tick 0 began, by the hub's clock.
  base::DateTime MultiBattleStart;
  int32_t Speed = 1;
  int64_t TickCount = 0;
  double TickElapsedTime = 0; // seconds towards the next tick

  void TimerStart();
  void TimerStop() { IsTimerStart = false; }
  void TickUpdate();
  // Seconds since the last call; 0 while the clock stands.
  double GetElapsedTime();
  // The tick in which a time of the hub's clock falls.
  int64_t CalcTick(base::DateTime time) const;
  // The middle of that tick.
  base::DateTime TimeOf(int64_t tick) const {
    return MultiBattleStart + base::TimeSpan::FromSeconds((double(tick) - 0.5) * TickInterval);
  }

private:
  // By the clock that nobody can set back.
  base::TimeSpan referencePoint;
  bool IsTimerStart = false;
};

}
