#pragma once

#include <span>

#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

using native::CkExtenderEncode;
using native::CryptoResult;
using native::ENCODE;

// An AES engine that a key context can be built on.
class CkExtender {
public:
  // The platform's engine when `platform`, else the generic one.
  explicit CkExtender(CkExtenderEncode encode, bool platform = false);
  ~CkExtender() { Dispose(); }
  CkExtender(const CkExtender&) = delete;

  native::CipherExtender* Obzekt() const { return obzekt_; }
  void Dispose();

private:
  native::CipherExtender* obzekt_;
};

// A key, with a vector for the chaining ciphers, that codecs, archives and the database take by its handle.
// It must live as long as a codec uses it; the others keep a copy.
class Ck {
public:
  using Bytes = std::span<const uint8_t>;

  // Keys have 16, 24 or 32 bytes, vectors 16. What is refused throws std::runtime_error with the result's
  // name.
  Ck();
  explicit Ck(Bytes key);
  Ck(Bytes key, Bytes vector);
  explicit Ck(const CkExtender& extender);
  Ck(const CkExtender& extender, Bytes key);
  Ck(const CkExtender& extender, Bytes key, Bytes vector);
  ~Ck() { Dispose(); }
  Ck(const Ck&) = delete;

  // A refused key or vector leaves the context without one.
  CryptoResult Expand(Bytes key);
  CryptoResult SetVector(Bytes vector);

  native::KeyContext* Obzekt() const { return obzekt_; }
  void Dispose();

  // A digest of the input, as long as the output.
  static CryptoResult CalcKusowarosu(Bytes input, std::span<uint8_t> output);

private:
  void Require(CryptoResult result);

  native::KeyContext* obzekt_;
};

}
