#include "core/State/AccountFile.h"

#include "core/State/Account.h"
#include "core/State/KeyStore.h"

namespace Vorn {

bool FindAccount() {
  if (!Account::IsCreated()) Account::Load();
  return Account::IsCreated();
}

std::vector<std::filesystem::path> DamagedAccountFiles() {
  Account::RegistrationDatum file;
  std::string reason;
  try {
    file.Load();
    return {};
  } catch (const std::exception& error) {
    // Whoever has read it before has written it into the log.
    reason = error.what();
  }
  auto key = KeyStore::PathOf("account");
  try {
    KeyStore::Read("account");
  } catch (const std::exception&) {
    return {key};
  }
  // Two files that don't belong together, whichever of them has changed.
  if (reason == "INVALID_KEY") return {file.FilePath(), key};
  return {file.FilePath()};
}

}
