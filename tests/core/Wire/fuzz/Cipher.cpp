// Whatever comes as an enciphered message is refused, or is exactly what its content enciphers to. The first
// byte is the size of the key, which a server chooses too.

#include <cstdlib>

#include "core/Wire/MessageCipher.h"
#include "tests/core/Wire/Seeds.h"

using namespace Vorn;

static KeyPair KeysOf(size_t size) { return {std::string(size, 'k'), std::string(16, 'v')}; }

std::vector<std::string> MakeSeeds() {
  std::vector<std::string> seeds;
  for (char keySize : {16, 24, 32}) {
    for (size_t size : {0, 1, 15, 16, 17, 200}) {
      seeds.push_back(keySize + MessageCipher::Encipher(KeysOf(size_t(keySize)), std::string(size, 'm')));
    }
  }
  return seeds;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (!size) return 0;
  auto keys = KeysOf(data[0]);
  std::string_view text(reinterpret_cast<const char*>(data) + 1, size - 1);
  std::string message;
  try {
    message = MessageCipher::Decipher(keys, text);
  } catch (const CipherError&) {
    return 0;
  }
  if (MessageCipher::Encipher(keys, message) != text) std::abort();
  return 0;
}
