#include "core/Wire/StoreReceipt.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "base/Utf.h"
#include "core/Tools/Settings.h"

namespace Vorn {

namespace {

// Real receipts have about 150 bytes.
constexpr size_t MaxEncodedSize = 4096;

const uint8_t* BytesOf(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

std::optional<std::string> Decode(std::string_view encoded) {
  if (encoded.empty() || encoded.size() % 4 || encoded.size() > MaxEncodedSize) return std::nullopt;
  std::string text(encoded.size(), '\0');
  int size = EVP_DecodeBlock(reinterpret_cast<uint8_t*>(text.data()), BytesOf(encoded), int(encoded.size()));
  // The decoder counts the padding as bytes.
  size -= encoded.ends_with("==") ? 2 : encoded.ends_with('=');
  if (size < 0) return std::nullopt;
  text.resize(size_t(size));
  return text;
}

}

std::string StoreReceipt::Sign() const {
  auto text = fmt::format("{}\n{}\n", orderId, productId);
  auto& key = Settings::Of<ReceiptSettings>().Key;
  uint8_t signature[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  HMAC(EVP_sha256(), key.data(), int(key.size()), BytesOf(text), text.size(), signature, &size);
  return text + fmt::format("{:02x}", fmt::join(signature, signature + size, ""));
}

std::string StoreReceipt::Encode(std::string_view text) {
  std::string encoded((text.size() + 2) / 3 * 4 + 1, '\0');
  encoded.resize(
      size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(encoded.data()), BytesOf(text), int(text.size()))));
  return encoded;
}

std::optional<StoreReceipt> StoreReceipt::Verify(std::string_view encoded) {
  auto text = Decode(encoded);
  if (!text) return std::nullopt;
  auto lines = base::Split(*text, "\n");
  if (lines.size() != 3) return std::nullopt;
  StoreReceipt receipt{lines[0], lines[1]};
  auto expected = receipt.Sign();
  if (expected.size() != text->size() || CRYPTO_memcmp(expected.data(), text->data(), text->size()))
    return std::nullopt;
  return receipt;
}

}
