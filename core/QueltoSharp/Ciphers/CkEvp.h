#pragma once

#include <span>

#include "core/QueltoSharp/Ciphers/Ck.h"

namespace QueltoSharp {

// Enciphers and deciphers a buffer with a key context. The output is as long as the input, and nothing in it
// shows whether it was changed: what is kept goes through Sidecar.
class CkEvp {
public:
  CkEvp();
  ~CkEvp() { Dispose(); }
  CkEvp(const CkEvp&) = delete;

  void SetEncode(ENCODE encode);
  // A negative length means the whole input. INVALID_DATA_LENGTH when input or output are shorter than the
  // length.
  CryptoResult Encrypt(const Ck& key, std::span<const uint8_t> input, std::span<uint8_t> output,
                       int length = -1);
  CryptoResult Decrypt(const Ck& key, std::span<const uint8_t> input, std::span<uint8_t> output,
                       int length = -1);

  native::CipherStep* Obzekt() const { return obzekt_; }
  void Dispose();

private:
  native::CipherStep* obzekt_;
};

}
