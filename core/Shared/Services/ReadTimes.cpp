/*
 * Hashes ids with a random number drawn once per run, on first use.
 */
#include "core/Shared/Services/ReadTimes.h"

#include "base/Random.h"

namespace VORN {

size_t SecretHash::operator()(int64_t id) const {
  static const uint64_t secret = [] {
    uint8_t bytes[sizeof(uint64_t)];
    base::SecureRandom(bytes);
    uint64_t number = 0;
    for (uint8_t byte : bytes) number = number << 8 | byte;
    return number;
  }();
  // Folding both halves of the 128-bit product lets high bits reach the result.
  auto product = static_cast<unsigned __int128>(uint64_t(id) ^ secret) * 0x9E3779B97F4A7C15;
  return size_t(product >> 64) ^ size_t(product);
}

}
