#include "core/Wire/MessageCipher.h"

#include <algorithm>
#include <climits>
#include <memory>

#include <openssl/evp.h>

#include "base/ParseNumber.h"
#include "core/Tools/Settings.h"
#include "core/Wire/WireSettings.h"

namespace Vorn {

namespace {

constexpr size_t BlockSize = 16;

const EVP_CIPHER* FindCipher(size_t keySize) {
  // Looked up once: OpenSSL searches its providers at every fetch.
  static EVP_CIPHER* const ciphers[] = {EVP_CIPHER_fetch(nullptr, "AES-128-CBC", nullptr),
                                        EVP_CIPHER_fetch(nullptr, "AES-192-CBC", nullptr),
                                        EVP_CIPHER_fetch(nullptr, "AES-256-CBC", nullptr)};
  if (keySize != 16 && keySize != 24 && keySize != 32) throw CipherError("The key has no size of AES");
  return ciphers[keySize / 8 - 2];
}

std::string Transform(const KeyPair& pair, std::string_view input, bool isEncipher) {
  auto* cipher = FindCipher(pair.Key.size());
  if (pair.IV.size() != BlockSize) throw CipherError("The initialisation vector has not 16 bytes");
  if (input.size() > INT_MAX - BlockSize) throw CipherError("The message is too long");

  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  auto bytes = [](auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  std::string output(input.size() + BlockSize, '\0');
  auto* out = reinterpret_cast<unsigned char*>(output.data());
  int size = 0, rest = 0;
  if (!context ||
      !EVP_CipherInit_ex2(context.get(), cipher, bytes(pair.Key), bytes(pair.IV), isEncipher, nullptr) ||
      !EVP_CipherUpdate(context.get(), out, &size, bytes(input), int(input.size())) ||
      !EVP_CipherFinal_ex(context.get(), out + size, &rest)) {
    throw CipherError(isEncipher ? "The message cannot be enciphered" : "The message cannot be deciphered");
  }
  output.resize(size_t(size) + size_t(rest));
  return output;
}

// Empty for anything but pairs of digits, so that a mistyped setting is no key rather than another one.
std::string FromHex(std::string_view digits) {
  if (digits.size() % 2) return {};
  std::string bytes;
  for (size_t at = 0; at < digits.size(); at += 2) {
    auto byte = base::ParseNumber<uint8_t>(digits.substr(at, 2), 16);
    if (!byte) return {};
    bytes += char(*byte);
  }
  return bytes;
}

}

std::string MessageCipher::Encipher(const KeyPair& pair, std::string_view message) {
  return Transform(pair, message, true);
}

std::string MessageCipher::Decipher(const KeyPair& pair, std::string_view text) {
  return Transform(pair, text, false);
}

bool IsPreLoginMethod(std::string_view method) {
  static constexpr std::string_view methods[] = {"/IRegistrationService/CreateAccountAsync",
                                                 "/IRegistrationService/ExecuteInheritedPassword",
                                                 "/IAuthenticationService/CreateAccessTokenAsync",
                                                 "/IRequirementVersionService/GetRequirementVersionAsync",
                                                 "/IResourceVersionsService/GetResourceVersionInfoAsync"};
  return std::ranges::find(methods, method) != std::end(methods);
}

const KeyPair& MessageCipherInterceptor::PreLoginPair() {
  static const KeyPair pair{FromHex(Settings::Of<WireSettings>().PreLoginKey),
                            FromHex(Settings::Of<WireSettings>().PreLoginIv)};
  return pair;
}

KeyPair MessageCipherInterceptor::GetKeyAndIV(std::string_view method) const {
  KeyPair pair = IsPreLoginMethod(method) ? PreLoginPair() : KeyPair{SessionKey, SessionIv};
  if (!pair.IsComplete()) throw CipherError("暗号化エラー");
  return pair;
}

}
