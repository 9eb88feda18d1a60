#include "core/QueltoSharp/Ciphers/Halvorne.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Binding/StringExtrnsion.h"
#include "core/QueltoSharp/Library.h"

namespace QueltoSharp {
namespace {

struct NativeMethods {
  STUB_AS(qltcrypto_new, qlt_crypto_new)
  STUB_AS(qltcrypto_duplicate_context, qlt_crypto_duplicate_context)
  STUB_AS(qltcrypto_delete, qlt_crypto_delete)
  STUB_AS(qltcrypto_set_iv, qlt_crypto_set_iv)
  STUB_AS(qltcrypto_get_iv, qlt_crypto_get_iv)
  STUB_AS(qltcrypto_get_iv_length, qlt_crypto_get_iv_length)
  STUB_AS(qltcrypto_get_caps, qlt_crypto_get_caps)
  STUB_AS(qltcrypto_encrypt, qlt_crypto_encrypt)
  STUB_AS(qltcrypto_decrypt, qlt_crypto_decrypt)
  STUB_AS(qltversion, qlt_version)
  STUB_AS(qltstartup, qlt_startup)
};

void Require(CryptoResult result) {
  if (native::Failed(result)) throw std::runtime_error(FlagsText(result));
}

std::span<const uint8_t> Ascii(std::string_view key) {
  if (std::any_of(key.begin(), key.end(), [](char c) { return uint8_t(c) > 0x7F; })) {
    throw std::invalid_argument("A key's text may hold only ASCII characters");
  }
  return {reinterpret_cast<const uint8_t*>(key.data()), key.size()};
}

Halvorne::Bytes Run(auto& entry, native::CipherContext* context, std::span<const uint8_t> input,
                    ENCODE encode) {
  auto output = Halvorne::Bytes::Empty();
  output.resize(input.size());
  Require(entry(context, encode, input.data(), output.data(), CountOf(input), nullptr, nullptr));
  return output;
}

}

Halvorne::Halvorne(std::string_view key, KEY_REQUEST request) : Halvorne(Ascii(key), request) {}

Halvorne::Halvorne(std::span<const uint8_t> key, KEY_REQUEST request) {
  Require(NativeMethods::qltcrypto_new(&keyPtr_, key.data(), CountOf(key), request));
  try {
    ck_ = std::make_unique<Ck>(key);
  } catch (...) {
    Dispose();
    throw;
  }
}

Halvorne::Halvorne(const Halvorne& igr) {
  Require(NativeMethods::qltcrypto_duplicate_context(igr.keyPtr_, &keyPtr_));
}

void Halvorne::Dispose() {
  if (keyPtr_) NativeMethods::qltcrypto_delete(&keyPtr_);
  keyPtr_ = nullptr;
  ck_ = nullptr;
}

CAPS Halvorne::Caps() const { return NativeMethods::qltcrypto_get_caps(keyPtr_); }

Halvorne::Bytes Halvorne::IV() const {
  const uint8_t* vector = NativeMethods::qltcrypto_get_iv(keyPtr_);
  if (!vector) throw std::logic_error("The context has no vector");
  return Bytes(vector, vector + NativeMethods::qltcrypto_get_iv_length(keyPtr_));
}
void Halvorne::SetIV(std::span<const uint8_t> vector) {
  Require(NativeMethods::qltcrypto_set_iv(keyPtr_, vector.data(), CountOf(vector)));
}

Halvorne::Bytes Halvorne::Encrypt(std::span<const uint8_t> input, ENCODE encode) const {
  return Run(NativeMethods::qltcrypto_encrypt, keyPtr_, input, encode);
}
Halvorne::Bytes Halvorne::Decrypt(std::span<const uint8_t> input, ENCODE encode) const {
  return Run(NativeMethods::qltcrypto_decrypt, keyPtr_, input, encode);
}

uint32_t Halvorne::ZqLibraryVersion() { return NativeMethods::qltversion(); }
bool Halvorne::CheckZqLibraryVersion() { return ZqLibraryVersion() == QueltoVersion::VERSION; }

base::Text Halvorne::WakeUpEx() {
  if (!CheckZqLibraryVersion()) {
    throw std::runtime_error(fmt::format("Version Mismatch Native:{:08x} != Managed:{:08x}",
                                         ZqLibraryVersion(), QueltoVersion::VERSION));
  }
  return StringExtrnsion::PtrToString(NativeMethods::qltstartup());
}

}
