#include "server/Accounts/Secrets.h"

#include <stdexcept>

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "base/Random.h"

namespace server {

namespace {

constexpr size_t SaltSize = 16;
constexpr size_t HashSize = 32;

std::string Stretch(std::string_view password, std::string_view salt) {
  std::string hash(HashSize, '\0');
  // Takes some 16 MB and a few hundredths of a second.
  if (!EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const uint8_t*>(salt.data()),
                      salt.size(), 1 << 14, 8, 1, 0, reinterpret_cast<uint8_t*>(hash.data()), hash.size())) {
    throw std::runtime_error("The password cannot be hashed");
  }
  return hash;
}

}

std::string MarkOfSecret(std::string_view secret) {
  std::string mark(EVP_MAX_MD_SIZE, '\0');
  unsigned size = 0;
  EVP_Digest(secret.data(), secret.size(), reinterpret_cast<uint8_t*>(mark.data()), &size, EVP_sha256(),
             nullptr);
  mark.resize(size);
  return mark;
}

std::string MarkOfPassword(std::string_view password) {
  std::string salt(SaltSize, '\0');
  base::SecureRandom({reinterpret_cast<uint8_t*>(salt.data()), salt.size()});
  return salt + Stretch(password, salt);
}

bool IsPassword(std::string_view password, const std::string& mark) {
  if (mark.size() != SaltSize + HashSize) return false;
  auto hash = Stretch(password, std::string_view(mark).substr(0, SaltSize));
  return CRYPTO_memcmp(hash.data(), mark.data() + SaltSize, HashSize) == 0;
}

}
