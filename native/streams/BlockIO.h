#pragma once

// Bytes by their place, out of a file that the game keeps. The game closes the file itself.

#include "native/api/Streams.h"

namespace native {

class BlockIO {
public:
  explicit BlockIO(const KomBlockIO& game) : game_(game) {}

  // The number of bytes, 0 at the end, -1 for a failure. The result says less: it calls the end a failure
  // too.
  int32_t Read(int64_t offset, uint8_t* buffer, int32_t size) {
    int32_t done = -1;
    game_.Read(game_.obzekt, offset, buffer, size, &done);
    return done;
  }
  int32_t Write(int64_t offset, const uint8_t* bytes, int32_t size) {
    int32_t done = -1;
    game_.Write(game_.obzekt, offset, bytes, size, &done);
    return done;
  }
  bool Flush() { return !Failed(game_.Flush(game_.obzekt)); }

private:
  KomBlockIO game_;
};

}
