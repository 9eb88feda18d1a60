#pragma once

#include <span>

#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Streams/IObzektableStream.h"

namespace QueltoSharp {

// A seeded 32-bit hash, fed piece by piece: the values that the content server publishes for its files, the
// master archive's with seed 0 and those of the resource list with seed 582. Feeding throws
// QueltoTowerMansionException when a stream fails; what was fed before stays.
class QueltoHash {
public:
  explicit QueltoHash(uint32_t seed);
  ~QueltoHash() { Dispose(); }
  QueltoHash(const QueltoHash&) = delete;

  uint32_t Digest() const;
  // With the seed it has, and with another.
  void Reset();
  void Reset(uint32_t seed);
  void Update(std::span<const uint8_t> datum);
  // From the stream's position to its end. The first leaves the stream open, the second disposes it.
  void UpdateImmediate(const IObzektableStream& stream);
  void Update(base::Stream& stream);
  void Dispose();

private:
  native::StreamingHash* obzekt_;
};

}
