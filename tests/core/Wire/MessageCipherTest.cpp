/*
 * Checks that MessageCipher gives back what it enciphered, agrees with a known result of AES in
 * CBC mode and refuses bad lengths, and then that MessageCipherInterceptor picks the keys by the
 * method's path.
 */
#include "core/Wire/MessageCipher.h"

#include <gtest/gtest.h>

using namespace Vorn;

namespace {

const KeyPair Pair{std::string(32, 'k'), std::string(16, 'v')};

TEST(MessageCipher, EveryLengthComesBackWhole) {
  for (size_t size : {0, 1, 15, 16, 17, 31, 32, 4096}) {
    std::string message(size, '\xc0');
    auto text = MessageCipher::Encipher(Pair, message);
    // Padding is always added, so a message that fills its blocks gets one more: 15 bytes become
    // 16, but 16 become 32.
    EXPECT_EQ(text.size(), (size / 16 + 1) * 16);
    EXPECT_EQ(text, MessageCipher::Encipher(Pair, message)) << "every message starts a new chain";
    EXPECT_EQ(MessageCipher::Decipher(Pair, text), message);
  }
}

// Computed with the openssl command: -aes-256-cbc over the single byte c0.
TEST(MessageCipher, IsPlainAesCbc) {
  KeyPair pair;
  // The key is the bytes 0 to 31, and its first 16 serve as the IV.
  for (char i = 0; i < 32; ++i) pair.Key += i;
  pair.IV = pair.Key.substr(0, 16);
  EXPECT_EQ(MessageCipher::Encipher(pair, "\xc0"),
            "\323\046\066\163\173\313\143\175\102\065\315\062\226\343\110\326");
}

TEST(MessageCipher, RefusesWhatItCannotRead) {
  auto text = MessageCipher::Encipher(Pair, "hello");
  // Leaves 15 of 16 bytes, which is no whole block.
  EXPECT_THROW(MessageCipher::Decipher(Pair, text.substr(1)), CipherError);
  EXPECT_THROW(MessageCipher::Decipher(Pair, ""), CipherError);
  EXPECT_THROW(MessageCipher::Encipher({std::string(31, 'k'), Pair.IV}, "hello"), CipherError);
  EXPECT_THROW(MessageCipher::Encipher({Pair.Key, std::string(12, 'v')}, "hello"), CipherError);
}

TEST(MessageCipher, TheMethodDecidesUnderWhichKeys) {
  MessageCipherInterceptor cipher;
  auto& preLogin = MessageCipherInterceptor::PreLoginPair();
  EXPECT_EQ(preLogin.Key.size(), 32u);
  EXPECT_EQ(preLogin.IV.size(), 16u);
  // Without a session there are no keys for this method, and that is an error rather than a fall
  // back to the pair from before the login.
  EXPECT_THROW(cipher.GetKeyAndIV("/IUserService/SendLikeAsync"), CipherError);

  cipher.SessionKey = Pair.Key;
  cipher.SessionIv = Pair.IV;
  EXPECT_EQ(cipher.GetKeyAndIV("/IAuthenticationService/CreateAccessTokenAsync").Key, preLogin.Key);
  // The path must match exactly: without the slash or in lower case it gets the session's keys.
  for (auto* method : {"/IUserService/SendLikeAsync", "IAuthenticationService/CreateAccessTokenAsync",
                       "/iauthenticationservice/createaccesstokenasync", "/IChatHub/Connect", ""}) {
    EXPECT_EQ(cipher.GetKeyAndIV(method).Key, Pair.Key) << method;
  }
}

}
