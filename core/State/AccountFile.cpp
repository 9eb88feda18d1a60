#include "core/State/AccountFile.h"

#include "core/State/Account.h"

namespace Vorn {

bool FindAccount() {
  if (!Account::IsCreated()) Account::Load();
  return Account::IsCreated();
}

std::filesystem::path UnreadableAccountFile() {
  Account::RegistrationDatum file;
  try {
    file.Load();
    return {};
  } catch (const std::exception&) {
    // Whoever has read it before has written the reason into the log.
    return file.FilePath();
  }
}

}
