#pragma once

// Whatever is kept or sent enciphered goes through here. A block comes back whole or not at all: its mark of
// 16 bytes shows a wrong key and every changed bit, in the block itself, in the header handed along, or in
// the block's place.
//
// Each file draws a random salt, from which and the key context the file's own key is made, so blocks are
// numbered from 0 in every file. One file must not seal two blocks under one number.
//
//   MARNELL   AES-256-GCM          the fast one for large files
//   HALVORNE  ChaCha20-Poly1305
//   OSTREY    ARIA-256-GCM         slow, for small files
//   EXTENDER  AES-256-GCM          for contexts on an extender
//   PLAIN     readable content; with a key the mark still needs that key, without one it is a mere checksum

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "native/ciphers/KeyContext.h"

struct evp_cipher_st;
struct evp_cipher_ctx_st;

namespace native {

class Seal {
public:
  static constexpr int64_t MarkSize = 16;
  using Salt = std::array<uint8_t, 16>;
  static Salt NewSalt();

  // `purpose` keeps formats apart that share a key. The vector of the key context counts in the chaining
  // forms only. Without a context only PLAIN works.
  CryptoResult Open(const KeyContext* key, ENCODE encode, const Salt& salt, std::string_view purpose);
  // Belongs into the file's header: compared before anything is read, it tells a wrong key from damaged data.
  uint64_t KeyCheck() const { return keyCheck_; }

  // `output` is as long as the input, `mark` MarkSize long. `header` is whatever else the mark should vouch
  // for.
  bool Close(uint64_t number, std::span<const uint8_t> header, std::span<const uint8_t> input,
             uint8_t* output, uint8_t* mark);
  // False when anything was changed; the output is worthless then.
  bool Break(uint64_t number, std::span<const uint8_t> header, std::span<const uint8_t> input,
             const uint8_t* mark, uint8_t* output);

private:
  struct Free {
    void operator()(evp_cipher_st* cipher) const;
    void operator()(evp_cipher_ctx_st* context) const;
  };
  std::unique_ptr<evp_cipher_st, Free> cipher_;
  std::unique_ptr<evp_cipher_ctx_st, Free> closing_;
  std::unique_ptr<evp_cipher_ctx_st, Free> breaking_;
  uint64_t keyCheck_ = 0;
  bool isPlain_ = false;
};

}
