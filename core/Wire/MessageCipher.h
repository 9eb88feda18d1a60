#pragma once

// Every message between client and game server travels enciphered, request by request and frame by frame: AES
// in CBC mode with PKCS#7 padding. Two key pairs exist. What is called before the player has a session goes
// under a built-in pair that both sides know; everything else goes under the pair that the server hands out
// at login. The pair belongs to the call: whoever starts one takes its pair once and uses it for all of the
// call's messages, so a login beside it changes nothing. Headers are not enciphered.

#include <stdexcept>
#include <string>
#include <string_view>

namespace Vorn {

struct CipherError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct KeyPair {
  std::string Key;
  std::string IV;

  bool IsComplete() const { return !Key.empty() && !IV.empty(); }
};

class MessageCipher {
public:
  // Throws CipherError unless the key has 16, 24 or 32 bytes and the vector 16.
  static std::string Encipher(const KeyPair& pair, std::string_view message);
  // Throws CipherError also for a text of the wrong length or with broken padding.
  static std::string Decipher(const KeyPair& pair, std::string_view text);
};

// The five methods that are called before a session exists.
bool IsPreLoginMethod(std::string_view method);

// Chooses the pair of each call of one connection.
class MessageCipherInterceptor {
public:
  std::string SessionKey;
  std::string SessionIv;

  // `method` is the full name, "/IUserService/SendLikeAsync". Throws CipherError while the pair is not there
  // yet.
  KeyPair GetKeyAndIV(std::string_view method) const;

  static const KeyPair& PreLoginPair();
};

}
