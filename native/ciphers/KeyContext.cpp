/*
 * Keeps the key and vector that the ciphers work with and decides whether they suffice for a given
 * mode. Setting either one clears the old value first, so after a refused call there is none
 * rather than a stale one. Check() is the common gate: Transform() and CkHasKey() both rely on its
 * answer. An extender fixes key size and chaining when the context is made, and the mode EXTENDER
 * then refers to it. DeriveKey() is independent of all that and computes HKDF with SHA-256.
 */
#include "native/ciphers/KeyContext.h"

#include <openssl/core_names.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/kdf.h>

#include <memory>

#include "native/Try.h"
#include "native/api/Entries.h"

namespace native {

void Secret::Set(std::span<const uint8_t> bytes) {
  // Copied before the old bytes are wiped, so `bytes` may point into this very secret, and if
  // memory runs out the old value is still whole.
  std::vector<uint8_t> copy(bytes.begin(), bytes.end());
  Clear();
  bytes_.swap(copy);
}
void Secret::Clear() {
  // An ordinary fill just before the memory is given up could be optimised away; this one is not.
  // It has to come before clear(), after which the size is 0.
  OPENSSL_cleanse(bytes_.data(), bytes_.size());
  bytes_.clear();
}

CryptoResult KeyContext::SetKey(std::span<const uint8_t> bytes) {
  key.Clear();
  if (bytes.empty()) return CryptoResult::INVALID_KEY;
  // The low bits of an extender count its key sizes: 1 stands for 16 bytes, 3 for 32.
  size_t wanted =
      extender == CkExtenderEncode::QLT_EXT_SSL_ENCODE_INVALID ? 0 : 8 + 8 * (uint32_t(extender) & 3);
  // With an extender exactly one size fits, for instance 24 bytes for low bits of 2. Without one,
  // all three sizes are welcome.
  bool fits =
      wanted ? bytes.size() == wanted : bytes.size() == 16 || bytes.size() == 24 || bytes.size() == 32;
  if (!fits) return CryptoResult::INVALID_KEY_LENGTH;
  key.Set(bytes);
  return CryptoResult::OK;
}

CryptoResult KeyContext::SetVector(std::span<const uint8_t> bytes) {
  vector.Clear();
  if (bytes.size() != VectorSize) return CryptoResult::INVALID_IV;
  vector.Set(bytes);
  return CryptoResult::OK;
}

bool KeyContext::IsChained(ENCODE encode) const {
  // EXTENDER itself does not say whether it chains, its extender does. The same bit is tested in
  // both, so the two enums must agree on its place.
  auto bits = encode == ENCODE::EXTENDER ? uint32_t(extender) : uint32_t(encode);
  return (bits & uint32_t(ENCODE::NEED_IV)) != 0;
}

// The order decides which error is reported: first an unknown mode or a missing extender, then a
// missing key, and last a missing vector, which matters to chained modes alone. PLAIN passes
// without a key.
CryptoResult KeyContext::Check(ENCODE encode) const {
  switch (encode) {
  case ENCODE::PLAIN: return CryptoResult::OK;
  case ENCODE::EXTENDER:
    if (extender == CkExtenderEncode::QLT_EXT_SSL_ENCODE_INVALID) return CryptoResult::INVALID_KEY;
    break;
  case ENCODE::MARNELL:
  case ENCODE::MARNELL_CBC:
  case ENCODE::HALVORNE:
  case ENCODE::HALVORNE_CBC:
  case ENCODE::OSTREY:
  case ENCODE::OSTREY_CBC: break;
  default: return CryptoResult::INVALID_ENCODE;
  }
  if (!key.IsSet()) return CryptoResult::INVALID_KEY;
  return IsChained(encode) && !vector.IsSet() ? CryptoResult::IV_NOT_SET : CryptoResult::OK;
}

bool DeriveKey(std::span<const uint8_t> secret, std::span<const uint8_t> salt, std::span<const uint8_t> info,
               std::span<uint8_t> output) {
  std::unique_ptr<EVP_KDF, decltype(&EVP_KDF_free)> kdf(EVP_KDF_fetch(nullptr, "HKDF", nullptr),
                                                        EVP_KDF_free);
  std::unique_ptr<EVP_KDF_CTX, decltype(&EVP_KDF_CTX_free)> context(
      kdf ? EVP_KDF_CTX_new(kdf.get()) : nullptr, EVP_KDF_CTX_free);
  if (!context) return false;
  // HKDF wants at least one byte.
  static constexpr uint8_t Nothing[1] = {};
  if (secret.empty()) secret = Nothing;
  auto octets = [](const char* name, std::span<const uint8_t> bytes) {
    // OpenSSL's parameters take pointers to changeable data, but the derivation merely reads
    // these.
    return OSSL_PARAM_construct_octet_string(name, const_cast<uint8_t*>(bytes.data()), bytes.size());
  };
  char digest[] = "SHA256";
  // The list has no length of its own, so the end mark must stay last. The 0 after `digest` lets
  // OpenSSL measure the text itself.
  OSSL_PARAM parameters[] = {OSSL_PARAM_construct_utf8_string(OSSL_KDF_PARAM_DIGEST, digest, 0),
                             octets(OSSL_KDF_PARAM_KEY, secret), octets(OSSL_KDF_PARAM_SALT, salt),
                             octets(OSSL_KDF_PARAM_INFO, info), OSSL_PARAM_construct_end()};
  // The size of `output` sets how much is derived. HKDF with SHA-256 yields at most 255 * 32 =
  // 8160 bytes, and a larger request returns false.
  return EVP_KDF_derive(context.get(), output.data(), output.size(), parameters) == 1;
}

class CipherExtender {
public:
  CkExtenderEncode encode;
};

namespace {

std::span<const uint8_t> Bytes(const uint8_t* bytes, int32_t length) {
  // Null, zero and negative lengths all become an empty span, which SetKey() answers with
  // INVALID_KEY and SetVector() with INVALID_IV.
  return bytes && length > 0 ? std::span(bytes, size_t(length)) : std::span<const uint8_t>();
}

}

KeyContext* CkNew() {
  return Try<KeyContext*>(nullptr, [] { return new KeyContext; });
}
KeyContext* CkWrapExtender(const CipherExtender* extender) {
  if (!extender) return nullptr;
  // Just the encode is handed over, so the extender may be disposed of while the context lives on.
  return Try<KeyContext*>(nullptr, [&] { return new KeyContext(extender->encode); });
}
void CkDispose(KeyContext* key) { delete key; }

CryptoResult CkSetKey(KeyContext* key, const uint8_t* bytes, int32_t length) {
  if (!key) return CryptoResult::FAILED;
  return Try(CryptoResult::ALLOC_FAILED, [&] { return key->SetKey(Bytes(bytes, length)); });
}
CryptoResult CkSetVector(KeyContext* key, const uint8_t* bytes, int32_t length) {
  if (!key) return CryptoResult::FAILED;
  return Try(CryptoResult::ALLOC_FAILED, [&] { return key->SetVector(Bytes(bytes, length)); });
}
CryptoResult CkDuplicate(const KeyContext* key, KeyContext* copy) {
  if (!key || !copy) return CryptoResult::FAILED;
  // Overwrites a context that the caller already has, unlike qlt_crypto_duplicate_context(), which
  // makes a new one.
  return Try(CryptoResult::ALLOC_FAILED, [&] { return *copy = *key, CryptoResult::OK; });
}
CryptoResult CkHasKey(const KeyContext* key, ENCODE encode) {
  return key ? key->Check(encode) : CryptoResult::FAILED;
}

CipherExtender* CkCreateExtender(CkExtenderEncode encode) {
  uint32_t size = uint32_t(encode) & ~uint32_t(CkExtenderEncode::QLT_EXT_SSL_ENCODE_NEED_IV);
  // Once the chaining bit is gone, exactly 1, 2 or 3 must remain. That keeps the size computed in
  // SetKey() at 16, 24 or 32 bytes.
  if (size < 1 || size > 3) return nullptr;
  return Try<CipherExtender*>(nullptr, [&] { return new CipherExtender{encode}; });
}
// The cipher library picks the processor's own instructions by itself, so the platform's engine is the same
// one.
CipherExtender* CkCreatePlatformExtender(CkExtenderEncode encode) { return CkCreateExtender(encode); }
void CkDisposeExtender(CipherExtender* extender) { delete extender; }

}
