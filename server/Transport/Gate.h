#pragma once

// Decides who a caller is and under which keys they talk. Before the login that is nobody, under the built-in
// pair; then the token in the headers proves the session. The session's keys follow from its token and a
// secret of this server, so nothing that is stored here opens a session, and sessions outlive a restart with
// the same secret.

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/Shared/Services/LoginServices.h"
#include "core/Wire/MessageCipher.h"

namespace server {

class Gate {
public:
  // Finds the user of a session by its mark, as Begin handed it out. May refuse.
  using FindUser = std::function<std::optional<int64_t>(const VORN::Bytes& mark)>;

  struct Admission {
    int64_t userId = 0;
    Vorn::KeyPair keys;
    VORN::Bytes sessionMark;
  };

  Gate(std::string secret, FindUser findUser) : secret_(std::move(secret)), findUser_(std::move(findUser)) {}

  // Throws Refusal for a token that opens nothing.
  Admission Admit(std::string_view method, std::string_view token) const;

  [[noreturn]] static void RefuseEndedSession();

  // A session, and the mark under which it is to be remembered.
  struct Session {
    VORN::SessionData data;
    VORN::Bytes mark;
  };
  Session Begin() const;

private:
  Session Derive(std::string_view token) const;

  const std::string secret_;
  const FindUser findUser_;
};

}
