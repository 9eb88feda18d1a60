#include "native/ciphers/Seal.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

namespace native {
namespace {

const char* SealCipherName(ENCODE encode) {
  switch (ENCODE(uint32_t(encode) & ~uint32_t(ENCODE::NEED_IV))) {
  case ENCODE::HALVORNE: return "ChaCha20-Poly1305";
  case ENCODE::OSTREY: return "ARIA-256-GCM";
  default: return "AES-256-GCM";
  }
}

}

void Seal::Free::operator()(evp_cipher_st* cipher) const { EVP_CIPHER_free(cipher); }
void Seal::Free::operator()(evp_cipher_ctx_st* context) const { EVP_CIPHER_CTX_free(context); }

Seal::Salt Seal::NewSalt() {
  Salt salt;
  if (RAND_bytes(salt.data(), int(salt.size())) != 1) throw std::bad_alloc();
  return salt;
}

CryptoResult Seal::Open(const KeyContext* key, ENCODE encode, const Salt& salt, std::string_view purpose) {
  static const KeyContext none;
  if (!key) key = &none;
  if (auto result = key->Check(encode); Failed(result)) return result;
  isPlain_ = encode == ENCODE::PLAIN;

  std::vector<uint8_t> info(purpose.begin(), purpose.end());
  for (int shift = 0; shift < 32; shift += 8) info.push_back(uint8_t(uint32_t(encode) >> shift));
  if (key->IsChained(encode)) {
    auto vector = key->vector.Get();
    info.insert(info.end(), vector.begin(), vector.end());
  }
  std::array<uint8_t, 32 + sizeof keyCheck_> derived;
  cipher_.reset(EVP_CIPHER_fetch(nullptr, SealCipherName(encode), nullptr));
  closing_.reset(EVP_CIPHER_CTX_new());
  breaking_.reset(EVP_CIPHER_CTX_new());
  bool made = cipher_ && closing_ && breaking_ && DeriveKey(key->key.Get(), salt, info, derived) &&
              EVP_CipherInit_ex2(closing_.get(), cipher_.get(), derived.data(), nullptr, 1, nullptr) &&
              EVP_CipherInit_ex2(breaking_.get(), cipher_.get(), derived.data(), nullptr, 0, nullptr);
  std::memcpy(&keyCheck_, derived.data() + 32, sizeof keyCheck_);
  OPENSSL_cleanse(derived.data(), derived.size());
  return made ? CryptoResult::OK : CryptoResult::FAILED;
}

namespace {

bool Update(EVP_CIPHER_CTX* context, uint8_t* output, std::span<const uint8_t> input) {
  // The cipher library counts in `int`.
  constexpr size_t Most = 1 << 30;
  while (!input.empty()) {
    auto step = input.first(std::min(input.size(), Most));
    int done = 0;
    if (!EVP_CipherUpdate(context, output, &done, step.data(), int(step.size()))) return false;
    if (output) output += step.size();
    input = input.subspan(step.size());
  }
  return true;
}

bool Start(EVP_CIPHER_CTX* context, uint64_t number, std::span<const uint8_t> header) {
  uint8_t nonce[12] = {};
  std::memcpy(nonce, &number, sizeof number);
  return EVP_CipherInit_ex2(context, nullptr, nullptr, nonce, -1, nullptr) &&
         Update(context, nullptr, header);
}

}

bool Seal::Close(uint64_t number, std::span<const uint8_t> header, std::span<const uint8_t> input,
                 uint8_t* output, uint8_t* mark) {
  auto* context = closing_.get();
  int done = 0;
  uint8_t rest[MarkSize];
  if (!Start(context, number, header) || !Update(context, isPlain_ ? nullptr : output, input)) return false;
  if (isPlain_ && output != input.data()) std::copy(input.begin(), input.end(), output);
  return EVP_CipherFinal_ex(context, rest, &done) &&
         EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_AEAD_GET_TAG, int(MarkSize), mark);
}

bool Seal::Break(uint64_t number, std::span<const uint8_t> header, std::span<const uint8_t> input,
                 const uint8_t* mark, uint8_t* output) {
  auto* context = breaking_.get();
  int done = 0;
  uint8_t rest[MarkSize], expected[MarkSize];
  std::memcpy(expected, mark, MarkSize);
  if (!Start(context, number, header) ||
      !EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_AEAD_SET_TAG, int(MarkSize), expected) ||
      !Update(context, isPlain_ ? nullptr : output, input)) {
    return false;
  }
  if (isPlain_ && output != input.data()) std::copy(input.begin(), input.end(), output);
  return EVP_CipherFinal_ex(context, rest, &done) > 0;
}

}
