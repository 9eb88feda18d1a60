#include "server/Transport/Gate.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "base/Random.h"
#include "server/Transport/Refusal.h"

namespace server {

Gate::Admission Gate::Admit(std::string_view method, std::string_view token) const {
  if (Vorn::IsPreLoginMethod(method)) return {0, Vorn::MessageCipherInterceptor::PreLoginPair()};
  auto session = Derive(token);
  auto userId = findUser_(session.mark);
  if (!userId) RefuseEndedSession();
  return {*userId, {session.data.Key, session.data.IV}, session.mark};
}

void Gate::RefuseEndedSession() {
  throw Refusal(Unauthenticated,
                "ログインの有効期限が切れました。タイトル画面からログインし直してください。");
}

Gate::Session Gate::Begin() const {
  std::string token(32, '\0');
  base::SecureRandom({reinterpret_cast<uint8_t*>(token.data()), token.size()});
  return Derive(token);
}

Gate::Session Gate::Derive(std::string_view token) const {
  // 64 bytes: 32 of key, 16 of vector, and a mark that tells nothing of either.
  char bytes[EVP_MAX_MD_SIZE];
  HMAC(EVP_sha512(), secret_.data(), int(secret_.size()), reinterpret_cast<const uint8_t*>(token.data()),
       token.size(), reinterpret_cast<uint8_t*>(bytes), nullptr);
  return {{VORN::Bytes(token), VORN::Bytes(bytes, 32), VORN::Bytes(bytes + 32, 16)},
          VORN::Bytes(bytes + 48, 16)};
}

}
