/*
 * Turns steady-clock time into due ticks and hub times into tick numbers.
 */
#include "core/Battle/Lockstep/BattleTimer.h"

#include <cmath>
#include <utility>

#include "base/Clock.h"
#include "core/Battle/Utility.h"

namespace Battle {

void BattleTimer::TimerStart() {
  referencePoint = base::Clock::Steady();
  IsTimerStart = true;
}

double BattleTimer::GetElapsedTime() {
  if (!IsTimerStart) return 0;
  auto now = base::Clock::Steady();
  // The new reading becomes the reference point, so no time counts twice.
  return (now - std::exchange(referencePoint, now)).TotalSeconds();
}

void BattleTimer::TickUpdate() {
  TickElapsedTime += GetElapsedTime() * Speed;
  while (TickElapsedTime > TickInterval) {
    ++TickCount;
    TickElapsedTime -= TickInterval;
  }
}

int64_t BattleTimer::CalcTick(base::DateTime time) const {
  // 0.1 seconds after the start is 1.5 intervals, which gives tick 2.
  return ToWhole<int64_t>(std::ceil((time - MultiBattleStart).TotalSeconds() / TickInterval));
}

}
