#pragma once

// The compression formats behind one interface, fed and emptied piece by piece, so that nothing needs the
// whole of a file in memory. What they pack carries a checksum, in all formats but brotli, which has none.

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "native/api/Ciphers.h"

namespace native {

class Coder {
public:
  enum class State { More, End, Failed };

  virtual ~Coder() = default;
  // Takes what it can from `input`, puts what it can into `output`, and moves both on. `last` says that
  // nothing follows this input. More means: call again, with more input or more room.
  virtual State Run(std::span<const uint8_t>& input, std::span<uint8_t>& output, bool last) = 0;

  // Null for a format that doesn't exist.
  static std::unique_ptr<Coder> Compressor(COMPRESSION_FORMAT format);
  static std::unique_ptr<Coder> Decompressor(COMPRESSION_FORMAT format);
};

// Whole buffers. Both are false when the coder fails; unpacking also when the data ends early or isn't
// exactly `length` bytes long. Memory grows with what really comes out, whatever the length says.
bool Compress(COMPRESSION_FORMAT format, std::span<const uint8_t> input, std::vector<uint8_t>& output);
bool Decompress(COMPRESSION_FORMAT format, std::span<const uint8_t> input, uint64_t length,
                std::vector<uint8_t>& output);

}
