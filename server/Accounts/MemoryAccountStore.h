#pragma once

#include <map>
#include <mutex>

#include "server/Accounts/AccountStore.h"

namespace server {

// Accounts for as long as the server runs.
class MemoryAccountStore final : public AccountStore {
public:
  std::optional<int64_t> Add(Account account) override;
  std::optional<Account> FindByCode(uint64_t code) const override;
  std::optional<Account> FindById(int64_t userId) const override;
  std::optional<int64_t> FindUserBySession(const std::string& mark) const override;
  bool IsNameTaken(const std::string& name) const override;
  void Update(int64_t userId, const std::function<void(Account&)>& change) override;

private:
  template <class Condition> std::optional<Account> FindIf(Condition condition) const;

  mutable std::mutex mutex_;
  std::map<int64_t, Account> accounts_;
};

}
