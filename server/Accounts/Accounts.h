#pragma once

// The way into the game: which version may play and where, new accounts, accounts that move to another device
// or are to be deleted, and the session that every other call needs.

#include <string>

#include "server/Players/Players.h"
#include "server/State/Database.h"
#include "server/Transport/Gate.h"
#include "server/Transport/Services.h"
#include "server/Transport/Throttle.h"
#include "server/World.h"

namespace server {

// Of the secrets that open an account only marks are kept.
struct Account {
  int64_t UserId = 0;
  // Of the device's identifier.
  VORN::Bytes DeviceMark;
  // Of the password by which the account moves to another device; empty until the player sets one.
  VORN::Bytes PasswordMark;
  // Of the one session that is open.
  VORN::Bytes SessionMark;
  bool IsToBeDeleted = false;
  // While it is to be deleted, PasswordMark is of the password that the deletion has handed out, and this is
  // what it was before.
  VORN::Bytes EarlierPasswordMark;
  // Of the device that played before the account was taken over.
  VORN::Bytes EarlierDeviceMark;
  FIELDS(UserId, DeviceMark, PasswordMark, SessionMark, IsToBeDeleted, EarlierPasswordMark, EarlierDeviceMark)
};

class Accounts {
public:
  explicit Accounts(World& world) : database_(world.Get<Database>()), players_(world.Get<Players>()) {}

  // All of them refuse what isn't right. A code is what players read out to each other and type in on a new
  // device. A device that asks Create or Move again, with the same identifier, has missed the answer: it gets
  // the same account, a new one by the name that it gives now.
  uint64_t Create(const base::Text& uuid, const base::Text& name, VORN::UserGender gender);
  VORN::SessionData BeginSession(const Gate& gate, const base::Text& uuid, uint64_t code);
  // Returns the player, who is otherwise unchanged.
  VORN::Ref<VORN::UserInfo> SetPassword(const Caller& caller, const base::Text& password);
  void Move(uint64_t code, const base::Text& password, const base::Text& uuid);
  // The account can't be opened any more. The answer's password moves it, and thereby saves it. A device that
  // has missed the answer gives Move its identifier in place of a password: then all is as it was before.
  VORN::DeleteUserResultInfo Delete(const Caller& caller);

  // Refuses a code that nobody has.
  int64_t UserOfCode(uint64_t code) const {
    auto account = accounts_.Find(code);
    if (!account) throw Refusal(NotFound, "プレイヤーが見つかりません。");
    return account->UserId;
  }
  // False for the players of the game itself, who have no accounts.
  bool IsToBeDeleted(uint64_t code) const {
    auto account = accounts_.Find(code);
    return account && account->IsToBeDeleted;
  }
  // Refuses the session of an account that is to be deleted.
  std::optional<int64_t> FindUserBySession(const VORN::Bytes& mark) const;
  // Called once it is kept that a session of that user opens nothing any more.
  std::function<void(int64_t userId)> sessionEnded;

private:
  struct Session {
    int64_t UserId = 0;
    bool IsToBeDeleted = false;
    FIELDS(UserId, IsToBeDeleted)
  };

  void WithdrawDeletion(uint64_t code);
  // Changes the account of that code, which must exist; `work` may refuse.
  void Change(uint64_t code, const std::function<void(Account&)>& work);

  Database& database_;
  Players& players_;
  // The codes of new accounts that have had no session yet, by the mark of their device.
  Shelf<VORN::Bytes, uint64_t> unopened_{database_, "unopened account"};
  Shelf<uint64_t, Account> accounts_{database_, "account"};
  Shelf<VORN::Bytes, Session> sessions_{database_, "open session"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
  // A password takes its time to try or to keep, and nobody shall guess one.
  Throttle passwordTries_{10, base::TimeSpan::FromSeconds(30)};
  Throttle newPasswords_{10, base::TimeSpan::FromSeconds(30)};
};

// What the entry server tells everybody.
struct EntryInfo {
  // Older clients must update.
  std::string requiredVersion = "1.0.0";
  std::string apiServer = "127.0.0.1";
  // Where the game's content lies; the resource list may have an address of its own.
  std::string resourceServer;
  std::string resourceUrl;
};

void RegisterAccounts(Services& services, Accounts& accounts, const Gate& gate, EntryInfo entry);

// "1.10.0" is newer than "1.9"; what is no number counts as 0.
bool IsOlderVersion(std::string_view version, std::string_view than);

}
