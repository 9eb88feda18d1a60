#pragma once

#include <chrono>

// How long a test waits for what other threads or programs do, before it fails: twenty seconds. On a busy
// machine everybody gets a turn late, this thread too, so it also has to have had so many turns.
class Patience {
public:
  // To be asked once a turn, between which the thread sleeps or waits for a moment.
  bool IsOver() { return ++turns_ > Turns && std::chrono::steady_clock::now() > end_; }

private:
  static constexpr int Turns = 5000;

  const std::chrono::steady_clock::time_point end_ =
      std::chrono::steady_clock::now() + std::chrono::seconds(20);
  int turns_ = 0;
};
