#include "server/Accounts/MemoryAccountStore.h"

namespace server {

template <class Condition> std::optional<Account> MemoryAccountStore::FindIf(Condition condition) const {
  std::lock_guard lock(mutex_);
  for (auto& [userId, account] : accounts_) {
    if (condition(account)) return account;
  }
  return std::nullopt;
}

std::optional<int64_t> MemoryAccountStore::Add(Account account) {
  std::lock_guard lock(mutex_);
  for (auto& [userId, other] : accounts_) {
    if (other.name == account.name || other.code == account.code) return std::nullopt;
  }
  account.userId = int64_t(accounts_.size()) + 1;
  accounts_.emplace(account.userId, account);
  return account.userId;
}

std::optional<Account> MemoryAccountStore::FindByCode(uint64_t code) const {
  return FindIf([&](const Account& account) { return account.code == code; });
}

std::optional<Account> MemoryAccountStore::FindById(int64_t userId) const {
  return FindIf([&](const Account& account) { return account.userId == userId; });
}

std::optional<int64_t> MemoryAccountStore::FindUserBySession(const std::string& mark) const {
  auto account = FindIf([&](const Account& account) { return account.sessionMark == mark; });
  return account ? std::optional(account->userId) : std::nullopt;
}

bool MemoryAccountStore::IsNameTaken(const std::string& name) const {
  return FindIf([&](const Account& account) { return account.name == name; }).has_value();
}

void MemoryAccountStore::Update(int64_t userId, const std::function<void(Account&)>& change) {
  std::lock_guard lock(mutex_);
  Account account = accounts_.at(userId);
  change(account);
  accounts_.at(userId) = std::move(account);
}

}
