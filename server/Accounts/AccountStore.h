#pragma once

// What the server remembers of its players' accounts. Whoever answers a call has what it changed stored
// first.

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "core/Shared/Services/UserInfo.h"

namespace server {

struct Account {
  int64_t userId = 0;
  // What players tell each other, and type in to take their account to another device.
  uint64_t code = 0;
  std::string name;
  VORN::UserGender gender = {};
  // Marks, never the secrets themselves: of the device's identifier and of the password for moving the
  // account.
  std::string deviceMark;
  std::string passwordMark;
  // Mark of the one session that is open.
  std::string sessionMark;
};

class AccountStore {
public:
  virtual ~AccountStore() = default;

  // Gives the account its user id. Returns nothing when the name or the code is taken.
  virtual std::optional<int64_t> Add(Account account) = 0;
  virtual std::optional<Account> FindByCode(uint64_t code) const = 0;
  virtual std::optional<Account> FindById(int64_t userId) const = 0;
  virtual std::optional<int64_t> FindUserBySession(const std::string& mark) const = 0;
  virtual bool IsNameTaken(const std::string& name) const = 0;
  // Changes one account; nobody else sees or changes it meanwhile. When `change` throws, nothing has changed.
  virtual void Update(int64_t userId, const std::function<void(Account&)>& change) = 0;
};

}
