/*
 * Keeps a calendar and a steady clock that can be sped up, stopped or moved, both held in one
 * ClockState behind a mutex. Readings are reckoned from the last pair of machine time and shown
 * time. Changes go through Turn, which moves that pair to the present, applies the change and then
 * tells the callback. Functions handed to Turn run under the lock, so they work on the state
 * directly and not through the locking Clock methods.
 */
#include "base/Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <mutex>

#include <fmt/format.h>

namespace base {

namespace {

using Ticks = std::chrono::duration<int64_t, std::ratio<1, TicksPerSecond>>;

int64_t MachineSteady() {
  return std::chrono::duration_cast<Ticks>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
int64_t MachineCalendar() {
  return std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count() +
         UnixEpochTicks;
}

// Until somebody turns the clock, the calendar is the machine's own; after that it goes with the steady
// clock.
struct ClockState {
  std::mutex mutex;
  double speed = 1;
  // The steady clock showed `steady` when the machine's showed `machine`.
  int64_t machine = MachineSteady();
  int64_t steady = machine;
  bool isTurned = false;
  // What the calendar is ahead of the steady clock, once turned.
  int64_t ahead = 0;
  void (*turned)() = nullptr;

  // VORN_CLOCK="GAME MACHINE SPEED": the game's calendar in Unix seconds at the machine's Unix second, and
  // the speed.
  ClockState() {
    if (const char* shared = std::getenv("VORN_CLOCK")) Adopt(shared);
  }
  bool Adopt(const char* shared) {
    double game, then, factor;
    if (std::sscanf(shared, "%lf %lf %lf", &game, &then, &factor) != 3) return false;
    speed = std::clamp(factor, 0.0, 1e6);
    isTurned = true;
    double passed = double(MachineCalendar() - UnixEpochTicks) / TicksPerSecond - then;
    // "1000 500 2" taken over at the machine's second 510 gives 1000 + 10 * 2 = 1020. `steady` has
    // to stand for the present here, as it does in the constructor and after Turn has moved it.
    ahead = int64_t((game + passed * speed) * TicksPerSecond) + UnixEpochTicks - steady;
    return true;
  }

  int64_t Steady(int64_t now = MachineSteady()) const {
    return steady + (speed == 1 ? now - machine : int64_t(double(now - machine) * speed));
  }
  int64_t Calendar() const { return isTurned ? Steady() + ahead : MachineCalendar(); }

  template <class Function> void Turn(Function function) {
    void (*callback)();
    {
      std::lock_guard lock(mutex);
      int64_t now = MachineSteady();
      // Time up to now is counted at the old speed, so a new one holds from here on: 10 s at speed
      // 1 and then 2 s at speed 3 make 16 s.
      steady = Steady(now);
      machine = now;
      // The first turn starts out from the machine's calendar, so that the switch itself causes no
      // jump.
      if (!isTurned) ahead = MachineCalendar() - steady;
      isTurned = true;
      function();
      callback = turned;
    }
    // Called after the lock is released: a callback that reads the clock would otherwise lock the
    // same std::mutex twice.
    if (callback) callback();
  }
};

// Never destroyed: threads ask for the time until the process is gone.
ClockState& TheClock() {
  static ClockState& state = *new ClockState;
  return state;
}

}

DateTime Clock::UtcNow() {
  std::lock_guard lock(TheClock().mutex);
  return DateTime(std::clamp<int64_t>(TheClock().Calendar(), 0, MaxTicks), DateTimeKind::Utc);
}

DateTimeOffset Clock::OffsetNow() {
  auto utc = UtcNow();
  return DateTimeOffset::FromUtc(utc, int((utc.ToLocal() - utc).TotalMinutes()));
}

TimeSpan Clock::Steady() {
  std::lock_guard lock(TheClock().mutex);
  return {TheClock().Steady()};
}

void Clock::SetSpeed(double factor) {
  TheClock().Turn([&] { TheClock().speed = std::max(factor, 0.0); });
}

double Clock::Speed() {
  std::lock_guard lock(TheClock().mutex);
  return TheClock().speed;
}

void Clock::Advance(TimeSpan span) {
  // A negative span counts as zero, which keeps the steady clock from running backwards. The
  // calendar moves along, since `ahead` stays.
  TheClock().Turn([&] { TheClock().steady += std::max<int64_t>(span.ticks, 0); });
}

void Clock::SetUtcNow(DateTime now) {
  TheClock().Turn([&] { TheClock().ahead = now.Ticks() - TheClock().steady; });
}

TimeSpan Clock::RealTime(TimeSpan span) {
  double speed = Speed();
  if (span.ticks <= 0) return {0};
  // Rounded up so that a sleeper doesn't wake too early: 10 ticks at speed 3 take 4. A clock that
  // stands still gets the longest span below.
  double ticks = std::ceil(double(span.ticks) / speed);
  return {speed == 0 || ticks > double(MaxTicks) ? MaxTicks : int64_t(ticks)};
}

std::string Clock::Shared(TimeSpan later) {
  std::lock_guard lock(TheClock().mutex);
  auto seconds = [](int64_t ticks) { return double(ticks - UnixEpochTicks) / TicksPerSecond; };
  return fmt::format("{:.6f} {:.6f} {}", seconds(TheClock().Calendar() + later.ticks),
                     seconds(MachineCalendar()), TheClock().speed);
}

bool Clock::Adopt(const std::string& shared) {
  bool isValue = false;
  TheClock().Turn([&] { isValue = TheClock().Adopt(shared.c_str()); });
  return isValue;
}

void Clock::SetTurned(void (*callback)()) {
  std::lock_guard lock(TheClock().mutex);
  TheClock().turned = callback;
}

}
