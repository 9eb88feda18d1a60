#include "core/State/NextIdentifier.h"

#include <span>

#include <fmt/ranges.h>

#include "core/State/Account.h"
#include "core/State/KeyStore.h"

namespace Vorn {

namespace {

constexpr const char* KeyName = "next-identifier";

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

base::Text NextIdentifier::Get() {
  ForgetIfUsed();
  return ToUuid(KeyStore::Find(KeyName));
}

void NextIdentifier::ForgetIfUsed() {
  if (!KeyStore::Contains(KeyName) || Account::HasUnsavedRecord()) return;
  if (ToUuid(KeyStore::Find(KeyName)) == Account::Guid()) KeyStore::Remove(KeyName);
}

}
