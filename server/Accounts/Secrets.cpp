#include "server/Accounts/Secrets.h"

#include <condition_variable>
#include <mutex>
#include <stdexcept>

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "base/Random.h"
#include "server/Transport/Refusal.h"

namespace server {

namespace {

constexpr size_t SaltSize = 16;
constexpr size_t HashSize = 32;

// Each takes some 16 MB, and a core for a few hundredths of a second. So few run at a time, and few wait.
class Turn {
public:
  Turn() {
    std::unique_lock lock(mutex_);
    if (asking_ == MostAsking) RefuseTooMany();
    ++asking_;
    left_.wait(lock, [] { return running_ < MostRunning; });
    ++running_;
  }
  ~Turn() {
    std::lock_guard lock(mutex_);
    --asking_, --running_;
    left_.notify_one();
  }

private:
  static constexpr int MostRunning = 2, MostAsking = 16;
  static inline std::mutex mutex_;
  static inline std::condition_variable left_;
  static inline int asking_ = 0, running_ = 0;
};

std::string Stretch(std::string_view password, std::string_view salt) {
  Turn turn;
  std::string hash(HashSize, '\0');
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
