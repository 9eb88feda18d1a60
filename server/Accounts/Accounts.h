#pragma once

// The way into the game: which version may play and where, new accounts, accounts that move to another
// device, and the session that every other call needs.

#include <string>

#include "server/Accounts/AccountStore.h"
#include "server/Transport/Gate.h"
#include "server/Transport/Services.h"

namespace server {

// What the entry server tells everybody.
struct EntryInfo {
  // Older clients must update.
  std::string requiredVersion = "1.0.0";
  std::string apiServer = "127.0.0.1";
  // Where the game's content lies; the resource list may have an address of its own.
  std::string resourceServer;
  std::string resourceUrl;
};

void RegisterAccounts(Services& services, AccountStore& accounts, const Gate& gate, EntryInfo entry);

// "1.10.0" is newer than "1.9"; what is no number counts as 0.
bool IsOlderVersion(std::string_view version, std::string_view than);

}
