#pragma once

// The time that the game goes by. Only a wait for the machine itself, such as a network timeout, reads the
// system's clock. A test can run this one faster or turn it by hand, and everything that waits, counts down
// or stamps a record follows. VORN_CLOCK hands a turned clock to other processes, so that client, server and
// packer agree.

#include <string>

#include "base/Time.h"

namespace base {

class Clock {
public:
  static DateTime UtcNow();
  static DateTime Now() { return UtcNow().ToLocal(); }
  static DateTimeOffset OffsetNow();
  // Never runs backwards, whatever is done to the device's clock.
  static TimeSpan Steady();

  // From now on time passes `factor` times as fast; 0 stands still.
  static void SetSpeed(double factor);
  static double Speed();
  static void Advance(TimeSpan span);
  // Sets the calendar; the steady clock goes on.
  static void SetUtcNow(DateTime now);
  // How long the calling thread has to sleep, by the machine's time, for `span` to pass.
  static TimeSpan RealTime(TimeSpan span);
  // The value of VORN_CLOCK by which a new process goes by this clock, or by one that is so much later.
  static std::string Shared(TimeSpan later = {});
  // Takes over calendar and speed from another process's Shared. False when the text is no such value.
  static bool Adopt(const std::string& shared);
  // Called on the thread that turns the clock, after each turn: whoever sleeps reckons anew.
  static void SetTurned(void (*callback)());
};

}
