#include "core/State/NextIdentifier.h"

#include <span>

#include <fmt/ranges.h>

#include "core/State/Account.h"
#include "core/State/KeyStore.h"

namespace Vorn {

namespace {

constexpr const char* NewAccountKey = "next-identifier";

std::string TakeoverKey(uint64_t code) { return fmt::format("{}-{}", NewAccountKey, code); }

// Version 4, as 8-4-4-4-12 digits.
base::Text ToUuid(KeyStore::Key random) {
  auto bytes = std::span(random).first<16>();
  bytes[6] = (bytes[6] & 0x0F) | 0x40;
  bytes[8] = (bytes[8] & 0x3F) | 0x80;
  auto digits = fmt::format("{:02x}", fmt::join(bytes, ""));
  for (std::size_t place : {20, 16, 12, 8}) digits.insert(place, "-");
  return digits;
}

}

base::Text NextIdentifier::OfNewAccount() {
  ForgetIfUsed();
  return ToUuid(KeyStore::Find(NewAccountKey));
}

base::Text NextIdentifier::OfTakeover(uint64_t code) {
  ForgetIfUsed();
  return ToUuid(KeyStore::Find(TakeoverKey(code)));
}

base::Text NextIdentifier::OfMissedTakeover(uint64_t code) {
  ForgetIfUsed();
  return KeyStore::Contains(TakeoverKey(code)) ? ToUuid(KeyStore::Find(TakeoverKey(code))) : nullptr;
}

void NextIdentifier::ForgetIfUsed() {
  if (Account::HasUnsavedRecord()) return;
  for (auto& key : {std::string(NewAccountKey), TakeoverKey(Account::Code())}) {
    if (KeyStore::Contains(key) && ToUuid(KeyStore::Find(key)) == Account::Guid()) KeyStore::Remove(key);
  }
}

}
