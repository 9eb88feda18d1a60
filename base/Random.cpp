/*
 * One engine behind a mutex serves the Random methods; SecureRandom goes past it to the system's
 * getrandom.
 */
#include "base/Random.h"

#include <cerrno>
#include <mutex>
#include <random>
#include <system_error>

#include <sys/random.h>

namespace base {

namespace {

struct Source {
  std::mutex mutex;
  std::mt19937_64 engine{std::random_device()()};

  // Takes the mutex itself, so a caller must not hold it already.
  uint64_t Next() {
    std::lock_guard lock(mutex);
    return engine();
  }
};

Source& TheSource() {
  static Source& source = *new Source;
  return source;
}

}

void Random::Seed(uint64_t seed) {
  std::lock_guard lock(TheSource().mutex);
  TheSource().engine.seed(seed);
}

int64_t Random::Whole(int64_t low, int64_t high) {
  if (high <= low) return low;
  std::lock_guard lock(TheSource().mutex);
  // The distribution includes both ends, hence high - 1: Whole(0, 6) gives 0 to 5.
  return std::uniform_int_distribution<int64_t>(low, high - 1)(TheSource().engine);
}

// The upper 53 bits fit a double exactly, so the result stays below 1.
double Random::Fraction() { return double(TheSource().Next() >> 11) * 0x1p-53; }

float Random::Between(float low, float high) {
  float value = low + float(TheSource().Next() >> 40) * 0x1p-24f * (high - low);
  // The sum may round up to the end that is left out.
  return value < high ? value : low;
}

void SecureRandom(std::span<uint8_t> bytes) {
  while (!bytes.empty()) {
    ssize_t count = getrandom(bytes.data(), bytes.size(), 0);
    if (count < 0 && errno != EINTR) {
      throw std::system_error(errno, std::generic_category(), "The machine gives no random bytes");
    }
    // getrandom may fill only a part; the loop then asks for the rest.
    if (count > 0) bytes = bytes.subspan(size_t(count));
  }
}

}
