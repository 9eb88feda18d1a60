/*
 * Enciphers and deciphers byte runs with AES, Camellia or ARIA through OpenSSL, without changing
 * their length. Two sets of C functions lead here: one takes the key context with each call, the
 * other keeps it in a CipherContext together with the ciphers that were requested for it. Both go
 * through Call(), which checks pointers and length, to Transform(), which asks KeyContext::Check()
 * before it touches the data. A key has to be set first, and for the chained modes a vector too. A
 * SHAKE256 digest stands apart from all this at the end.
 */
#include "native/ciphers/BlockCipher.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>
#include <string>

#include "native/Try.h"
#include "native/api/Entries.h"

namespace native {
namespace {

constexpr size_t BlockSize = 16;
using Block = std::array<uint8_t, BlockSize>;

// Gives the front part of an OpenSSL name, which Transform() completes with key bits and mode, as
// in "AES-256-CBC". The chaining bit is masked out so that both modes of a cipher find the same
// case; MARNELL and EXTENDER both end in the default.
const char* CipherName(ENCODE encode) {
  switch (ENCODE(uint32_t(encode) & ~uint32_t(ENCODE::NEED_IV))) {
  case ENCODE::HALVORNE: return "CAMELLIA-";
  case ENCODE::OSTREY: return "ARIA-";
  default: return "AES-";
  }
}

// Takes whole blocks only: padding is off, so a length that is no multiple of 16 would come out
// short and fail the last comparison. For the same reason no final call is needed, as nothing is
// held back. An unknown cipher name gives a null cipher and thus false.
bool Run(const std::string& name, Direction direction, std::span<const uint8_t> key, const uint8_t* vector,
         const uint8_t* input, size_t length, uint8_t* output) {
  std::unique_ptr<EVP_CIPHER, decltype(&EVP_CIPHER_free)> cipher(
      EVP_CIPHER_fetch(nullptr, name.c_str(), nullptr), EVP_CIPHER_free);
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  int done = 0;
  return cipher && context &&
         EVP_CipherInit_ex2(context.get(), cipher.get(), key.data(), vector, direction == Direction::Encrypt,
                            nullptr) &&
         EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
         EVP_CipherUpdate(context.get(), output, &done, input, int(length)) && size_t(done) == length;
}

}

CryptoResult Transform(const KeyContext& context, ENCODE encode, Direction direction,
                       std::span<const uint8_t> input, uint8_t* output) {
  // Comes before the shortcut for empty input, so a missing key is reported even when there is
  // nothing to encipher.
  if (auto result = context.Check(encode); Failed(result)) return result;
  if (encode == ENCODE::PLAIN || input.empty()) {
    std::copy(input.begin(), input.end(), output);
    return CryptoResult::OK;
  }
  auto key = context.key.Get();
  bool chained = context.IsChained(encode);
  // The key's length picks the variant: 16 bytes make 128, 32 bytes make 256. SetKey() has let no
  // other sizes through than 16, 24 and 32.
  std::string name = CipherName(encode) + std::to_string(key.size() * 8);
  const uint8_t* vector = chained ? context.vector.Get().data() : nullptr;

  // A last piece shorter than a block is mixed with the enciphered block before it, so that the length stays.
  size_t whole = input.size() / BlockSize * BlockSize, rest = input.size() - whole;
  Block before{}, tail{};
  std::copy_n(input.begin() + ptrdiff_t(whole), rest, tail.begin());
  // An input shorter than a block has no enciphered block before it, so the vector takes that
  // place.
  if (whole == 0 && vector) std::copy_n(vector, BlockSize, before.begin());
  // When deciphering, the last enciphered block is in the input, and it must be saved before
  // Run(), which overwrites it if output and input are the same bytes.
  if (whole > 0 && direction == Direction::Decrypt)
    std::copy_n(input.data() + whole - BlockSize, BlockSize, before.begin());
  if (whole > 0 &&
      !Run(name + (chained ? "-CBC" : "-ECB"), direction, key, vector, input.data(), whole, output)) {
    return CryptoResult::FAILED;
  }
  if (rest == 0) return CryptoResult::OK;
  // When enciphering, that same block exists only now, in the output. Both directions thus arrive
  // at the same `before`.
  if (whole > 0 && direction == Direction::Encrypt)
    std::copy_n(output + whole - BlockSize, BlockSize, before.begin());
  Block mask;
  // The mask is enciphered in both directions, since the exclusive or below undoes itself only
  // with an identical mask. Of 37 bytes, the last 5 are mixed with the first 5 of the mask made
  // from bytes 16 to 31.
  if (!Run(name + "-ECB", Direction::Encrypt, key, nullptr, before.data(), BlockSize, mask.data())) {
    return CryptoResult::FAILED;
  }
  for (size_t i = 0; i < rest; ++i) output[whole + i] = tail[i] ^ mask[i];
  return CryptoResult::OK;
}

// Remembers which cipher to use and nothing else; the key comes with each call, so one step can
// serve many keys.
class CipherStep {
public:
  ENCODE encode = ENCODE::MARNELL;
};

// Holds its own key and vector, and the request against which WasRequested() checks each call.
class CipherContext {
public:
  KeyContext key;
  KEY_REQUEST request;
};

namespace {

CryptoResult Call(const KeyContext* key, ENCODE encode, Direction direction, const uint8_t* input,
                  uint8_t* output, int32_t length) {
  if (!key) return CryptoResult::INVALID_KEY;
  // Null pointers are accepted as long as the length is 0. The sign must be checked before the
  // cast to size_t, which would turn −1 into a huge length.
  if (length < 0 || (length > 0 && (!input || !output))) return CryptoResult::INVALID_DATA_LENGTH;
  return Try(CryptoResult::ALLOC_FAILED,
             [&] { return Transform(*key, encode, direction, {input, size_t(length)}, output); });
}

// The key schedules that a cipher needs must have been asked for when the context was made.
bool WasRequested(KEY_REQUEST request, ENCODE encode, Direction direction) {
  switch (ENCODE(uint32_t(encode) & ~uint32_t(ENCODE::NEED_IV))) {
  case ENCODE::MARNELL:
    // The one cipher whose two directions are requested separately: a context made for MARNELL_ENC
    // alone answers INVALID_KEY when it is to decipher.
    return Has(request,
               direction == Direction::Encrypt ? KEY_REQUEST::MARNELL_ENC : KEY_REQUEST::MARNELL_DEC);
  case ENCODE::HALVORNE: return Has(request, KEY_REQUEST::HALVORNE);
  case ENCODE::OSTREY: return Has(request, KEY_REQUEST::OSTREY);
  case ENCODE::EXTENDER: return Has(request, KEY_REQUEST::EXTENDER);
  // PLAIN needs no request. Values that name no cipher pass as well and are turned down by Check()
  // with INVALID_ENCODE.
  default: return true;
  }
}

CryptoResult Call(CipherContext* context, ENCODE encode, Direction direction, const uint8_t* input,
                  uint8_t* output, int32_t length) {
  if (!context) return CryptoResult::FAILED;
  if (!WasRequested(context->request, encode, direction)) return CryptoResult::INVALID_KEY;
  return Call(&context->key, encode, direction, input, output, length);
}

}

CipherStep* CreateKomCk() {
  return Try<CipherStep*>(nullptr, [] { return new CipherStep; });
}
void KomCkDispose(CipherStep* step) { delete step; }
CryptoResult KomCkSetEncode(CipherStep* step, ENCODE encode) {
  if (!step) return CryptoResult::FAILED;
  // Taken unchecked; an unknown value shows itself as INVALID_ENCODE at the first call that uses
  // it.
  step->encode = encode;
  return CryptoResult::OK;
}
CryptoResult KomCkEncrypt(CipherStep* step, const KeyContext* key, const uint8_t* input, uint8_t* output,
                          int32_t length) {
  return step ? Call(key, step->encode, Direction::Encrypt, input, output, length) : CryptoResult::FAILED;
}
CryptoResult KomCkDecrypt(CipherStep* step, const KeyContext* key, const uint8_t* input, uint8_t* output,
                          int32_t length) {
  return step ? Call(key, step->encode, Direction::Decrypt, input, output, length) : CryptoResult::FAILED;
}

// The caller gets a context only if the key was accepted, and must give it back through
// qlt_crypto_delete(). Otherwise `*context` is null and `made` frees what was built. No vector is
// set yet, so chained modes answer IV_NOT_SET until qlt_crypto_set_iv() has succeeded.
CryptoResult qlt_crypto_new(CipherContext** context, const uint8_t* key, int32_t length,
                            KEY_REQUEST request) {
  if (!context) return CryptoResult::FAILED;
  *context = nullptr;
  return Try(CryptoResult::ALLOC_FAILED, [&] {
    auto made = std::make_unique<CipherContext>();
    made->request = request;
    auto result = CkSetKey(&made->key, key, length);
    if (!Failed(result)) *context = made.release();
    return result;
  });
}
// The copy takes over key, vector and request, and needs a qlt_crypto_delete() of its own.
CryptoResult qlt_crypto_duplicate_context(const CipherContext* context, CipherContext** copy) {
  if (!copy) return CryptoResult::FAILED;
  *copy = nullptr;
  if (!context) return CryptoResult::FAILED;
  return Try(CryptoResult::ALLOC_FAILED,
             [&] { return *copy = new CipherContext(*context), CryptoResult::OK; });
}
void qlt_crypto_delete(CipherContext** context) {
  // The caller's pointer is set to null as well, so a second call with it does nothing.
  if (context) delete std::exchange(*context, nullptr);
}
CryptoResult qlt_crypto_set_iv(CipherContext* context, const uint8_t* vector, int32_t length) {
  // A vector of the wrong length is refused and also removes the one set before.
  return context ? CkSetVector(&context->key, vector, length) : CryptoResult::FAILED;
}
const uint8_t* qlt_crypto_get_iv(const CipherContext* context) {
  return context && context->key.vector.IsSet() ? context->key.vector.Get().data() : nullptr;
}
int32_t qlt_crypto_get_iv_length(const CipherContext* context) {
  return context ? int32_t(context->key.vector.Get().size()) : 0;
}
CAPS qlt_crypto_get_caps(const CipherContext* context) {
  if (!context) return CAPS(0);
  // The cipher bits are those of the request.
  auto caps = CAPS(uint32_t(context->request) &
                   uint32_t(CAPS::MARNELL_ENC | CAPS::MARNELL_DEC | CAPS::HALVORNE | CAPS::EXTENDER));
  // HAVE_IV follows the present state and can come and go with qlt_crypto_set_iv(), while the
  // cipher bits stay as requested.
  return context->key.vector.IsSet() ? caps | CAPS::CAPS_COPY | CAPS::HAVE_IV : caps | CAPS::CAPS_COPY;
}
// The two nameless parameters are accepted and ignored.
CryptoResult qlt_crypto_encrypt(CipherContext* context, ENCODE encode, const uint8_t* input, uint8_t* output,
                                int32_t length, void*, void*) {
  return Call(context, encode, Direction::Encrypt, input, output, length);
}
CryptoResult qlt_crypto_decrypt(CipherContext* context, ENCODE encode, const uint8_t* input, uint8_t* output,
                                int32_t length, void*, void*) {
  return Call(context, encode, Direction::Decrypt, input, output, length);
}

// A digest as long as the output wants it.
CryptoResult QltCalcKusowarosu(const uint8_t* input, int32_t inputLength, uint8_t* output,
                               int32_t outputLength) {
  if (inputLength < 0 || outputLength < 0 || (!input && inputLength > 0) || (!output && outputLength > 0)) {
    return CryptoResult::INVALID_DATA_LENGTH;
  }
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  if (!context) return CryptoResult::ALLOC_FAILED;
  // SHAKE256 gives as many bytes as are asked for, and a shorter digest is the beginning of a
  // longer one: 16 bytes equal the first half of 32 from the same input. For a length of 0 nothing
  // is drawn, and the output may be null.
  bool done = EVP_DigestInit_ex(context.get(), EVP_shake256(), nullptr) &&
              EVP_DigestUpdate(context.get(), input, size_t(inputLength)) &&
              (outputLength == 0 || EVP_DigestFinalXOF(context.get(), output, size_t(outputLength)));
  return done ? CryptoResult::OK : CryptoResult::FAILED;
}

}
