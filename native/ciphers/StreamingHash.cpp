#define XXH_INLINE_ALL
#include <xxhash.h>

#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/streams/Stream.h"

namespace native {

// XXH32: what the content server publishes for its files is made by the same function with the same seeds.
class StreamingHash {
public:
  explicit StreamingHash(uint32_t seed) : seed(seed) { XXH32_reset(&state, seed); }

  uint32_t seed;
  XXH32_state_t state;
};

StreamingHash* QltStreamingHash_Create(uint32_t, uint32_t seed) {
  return Try<StreamingHash*>(nullptr, [&] { return new StreamingHash(seed); });
}
void QltStreamingHash_Dispose(StreamingHash* hash) { delete hash; }
void QltStreamingHash_Reset(StreamingHash* hash, uint32_t seed) {
  if (hash) *hash = StreamingHash(seed);
}
void QltStreamingHash_ResetImm(StreamingHash* hash) {
  if (hash) *hash = StreamingHash(hash->seed);
}
uint32_t QltStreamingHash_Digest(const StreamingHash* hash) { return hash ? XXH32_digest(&hash->state) : 0; }

QLT_RESULT QltStreamingHash_Update(StreamingHash* hash, const uint8_t* bytes, int32_t length) {
  if (!hash || length < 0 || (!bytes && length > 0)) return QLT_RESULT::FAILED;
  if (length > 0) XXH32_update(&hash->state, bytes, size_t(length));
  return QLT_RESULT::OK;
}

QLT_RESULT QltStreamingHash_UpdateStream(StreamingHash* hash, Stream* input) {
  if (!hash || !input) return QLT_RESULT::FAILED;
  return Try(QLT_RESULT::FAILED, [&] {
    std::vector<uint8_t> buffer(256 * 1024);
    while (true) {
      int64_t count = input->Read(buffer.data(), int64_t(buffer.size()));
      if (count <= 0) return count == 0 ? QLT_RESULT::OK : QLT_RESULT::FAILED;
      XXH32_update(&hash->state, buffer.data(), size_t(count));
    }
  });
}

}
