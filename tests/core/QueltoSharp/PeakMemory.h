#pragma once

#include <sys/resource.h>

// The most that the process has held so far.
inline long PeakMegabytes() {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  return usage.ru_maxrss / 1024;
}
