#pragma once

#include <span>

#include "base/Text.h"
#include "core/QueltoSharp/Ciphers/Ck.h"

namespace QueltoSharp {

using native::COMPRESSION_FORMAT;

// Seals a whole buffer under a key and opens it again: save files, the resource list, the master information.
// A wrong key and every changed bit are noticed. Failures throw std::runtime_error with the result's name:
// INVALID_KEY for the wrong key, CHECKSUM_INCORRECT for damaged data.
class Sidecar {
public:
  struct Result {
    base::List<uint8_t> Data;
    int32_t Length = 0;
  };

  // Without a key only PLAIN can be sealed. The key context must outlive the codec's use of it.
  Sidecar();
  explicit Sidecar(const Ck& halvorne);
  ~Sidecar() { Dispose(); }
  Sidecar(const Sidecar&) = delete;

  Result Encode(std::span<const uint8_t> data, ENCODE encode);
  Result Decode(std::span<const uint8_t> data);
  void SetKey(const Ck& halvorne);
  // Later seals are compressed first.
  void EnableCompression(COMPRESSION_FORMAT format);
  void Dispose();

private:
  native::SidecarCodec* context_ = nullptr;
};

}
