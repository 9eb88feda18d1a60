#pragma once

#include <ctime>

namespace Vorn {

inline double Milliseconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// What this thread has computed so far, in milliseconds; other programs on the machine don't count.
inline double ThreadMilliseconds() { return Milliseconds(CLOCK_THREAD_CPUTIME_ID); }

template <class Work> double MillisecondsOf(const Work& work) {
  double before = ThreadMilliseconds();
  work();
  return ThreadMilliseconds() - before;
}

// A test's fixture, set up for a benchmark.
template <class Fixture> struct BenchSession : Fixture {
  BenchSession() {
    Fixture::SetUpTestSuite();
    this->SetUp();
  }
  ~BenchSession() override {
    this->TearDown();
    Fixture::TearDownTestSuite();
  }
  void TestBody() override {}
};

}
