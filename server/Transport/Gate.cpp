#include "server/Transport/Gate.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "base/Random.h"
#include "server/Transport/Refusal.h"

namespace server {

Gate::Admission Gate::Admit(std::string_view method, std::string_view token) const {
  if (Vorn::IsPreLoginMethod(method)) return {0, Vorn::MessageCipherInterceptor::PreLoginPair()};
  auto userId = token.empty() ? std::nullopt : findUser_(VORN::Bytes(Derive("mark", token)));
  if (!userId) {
    throw Refusal(Unauthenticated,
                  "ログインの有効期限が切れました。タイトル画面からログインし直してください。");
  }
  return {*userId, SessionKeys(token)};
}

Gate::Session Gate::Begin() const {
  std::string token(32, '\0');
  base::SecureRandom({reinterpret_cast<uint8_t*>(token.data()), token.size()});
  auto keys = SessionKeys(token);
  return {{VORN::Bytes(token), VORN::Bytes(keys.Key), VORN::Bytes(keys.IV)},
          VORN::Bytes(Derive("mark", token))};
}

std::string Gate::Derive(std::string_view purpose, std::string_view token) const {
  std::string input = std::string(purpose) + ":" + std::string(token);
  std::string output(EVP_MAX_MD_SIZE, '\0');
  unsigned size = 0;
  HMAC(EVP_sha256(), secret_.data(), int(secret_.size()), reinterpret_cast<const uint8_t*>(input.data()),
       input.size(), reinterpret_cast<uint8_t*>(output.data()), &size);
  output.resize(size);
  return output;
}

Vorn::KeyPair Gate::SessionKeys(std::string_view token) const {
  return {Derive("key", token), Derive("vector", token).substr(0, 16)};
}

}
