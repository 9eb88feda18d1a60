#pragma once

// A key, and the vector that the chaining forms of the ciphers need as well. Archives, codecs and the
// database read it. Archives keep a copy; a Sidecar codec keeps the context itself.

#include <cstdint>
#include <span>
#include <vector>

#include "native/api/Ciphers.h"

namespace native {

// Bytes that are wiped before their memory goes back.
class Secret {
public:
  Secret() = default;
  Secret(const Secret&) = default;
  Secret& operator=(const Secret& other) { return Set(other.bytes_), *this; }
  ~Secret() { Clear(); }

  void Set(std::span<const uint8_t> bytes);
  void Clear();
  std::span<const uint8_t> Get() const { return bytes_; }
  bool IsSet() const { return !bytes_.empty(); }

private:
  std::vector<uint8_t> bytes_;
};

class KeyContext {
public:
  static constexpr size_t VectorSize = 16;

  explicit KeyContext(CkExtenderEncode extender = CkExtenderEncode::QLT_EXT_SSL_ENCODE_INVALID)
      : extender(extender) {}

  // 16, 24 or 32 bytes; a context on an extender takes the length of its cipher. A refused key or vector
  // leaves the context without one, never with the one before.
  CryptoResult SetKey(std::span<const uint8_t> bytes);
  CryptoResult SetVector(std::span<const uint8_t> bytes);
  // Whether the vector counts for that cipher. For an extender it is the extender that says so.
  bool IsChained(ENCODE encode) const;
  // Whether the context holds what that cipher needs.
  CryptoResult Check(ENCODE encode) const;

  Secret key;
  Secret vector;
  CkExtenderEncode extender;
};

// `output` follows from all three and tells nothing about the secret, so one key can serve several purposes.
// An empty secret makes a key that everybody can make.
bool DeriveKey(std::span<const uint8_t> secret, std::span<const uint8_t> salt, std::span<const uint8_t> info,
               std::span<uint8_t> output);

}
