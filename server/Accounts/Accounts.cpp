#include "server/Accounts/Accounts.h"

#include <charconv>

#include "base/Random.h"
#include "base/Utf.h"
#include "server/Accounts/Secrets.h"

namespace server {

using namespace VORN;

namespace {

constexpr size_t MaxNameLength = 12;
// The text form of a device's identifier.
constexpr size_t IdentifierLength = 36;

void CheckIdentifier(const Text& uuid) {
  if (uuid.size() != IdentifierLength) throw Refusal(InvalidArgument, "端末の情報が正しくありません。");
}

[[noreturn]] void RefusePassword() {
  throw Refusal(PermissionDenied, "ユーザーコードまたはパスワードが違います。");
}

uint64_t CreateAccount(AccountStore& accounts, const Text& uuid, const Text& typedName, UserGender gender) {
  CheckIdentifier(uuid);
  std::string name(base::Trim(typedName));
  if (name.empty()) throw Refusal(InvalidArgument, "名前を入力してください。");
  if (base::Utf16Length(name) > MaxNameLength)
    throw Refusal(InvalidArgument, "名前は12文字以内で入力してください。");

  Account account{.name = name, .gender = gender, .deviceMark = MarkOfSecret(uuid)};
  do {
    if (accounts.IsNameTaken(name)) throw Refusal(AlreadyExists, "その名前はすでに使われています。");
    // Ten digits: short enough to read out, too many to try.
    account.code = uint64_t(base::Random::Between(1'000'000'000, 10'000'000'000));
  } while (!accounts.Add(account));
  return account.code;
}

uint64_t MoveAccount(AccountStore& accounts, uint64_t code, const Text& password, const Text& uuid) {
  CheckIdentifier(uuid);
  auto account = accounts.FindByCode(code);
  if (!account || !IsPassword(password, account->passwordMark)) RefusePassword();
  accounts.Update(account->userId, [&](Account& current) {
    // The password moves the account once.
    if (current.passwordMark != account->passwordMark) RefusePassword();
    current.passwordMark.clear();
    current.deviceMark = MarkOfSecret(uuid);
    // The old device is out.
    current.sessionMark.clear();
  });
  return code;
}

SessionData BeginSession(AccountStore& accounts, const Gate& gate, const Text& uuid, uint64_t code) {
  auto refuse = [] { throw Refusal(Unauthenticated, "アカウントが見つかりません。"); };
  auto account = accounts.FindByCode(code);
  if (!account) refuse();
  auto session = gate.Begin();
  accounts.Update(account->userId, [&](Account& current) {
    if (current.deviceMark != MarkOfSecret(uuid)) refuse();
    current.sessionMark = session.mark;
  });
  return session.data;
}

}

bool IsOlderVersion(std::string_view version, std::string_view than) {
  auto next = [](std::string_view& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    text.remove_prefix(std::min(text.find('.'), text.size() - 1) + 1);
    return number;
  };
  while (!version.empty() || !than.empty()) {
    int mine = version.empty() ? 0 : next(version), other = than.empty() ? 0 : next(than);
    if (mine != other) return mine < other;
  }
  return false;
}

void RegisterAccounts(Services& services, AccountStore& accounts, const Gate& gate, EntryInfo entry) {
  services.On(IRequirementVersionService::GetRequirementVersionAsync, [entry](const Caller& caller) {
    return Ref<RequirementVersionInfo>(
        RequirementVersionInfo{.RequirementVersion = entry.requiredVersion,
                               .NeedUpdate = IsOlderVersion(caller.applicationVersion, entry.requiredVersion),
                               .ApiServer = entry.apiServer,
                               .ResourceServer = entry.resourceServer});
  });
  services.On(IResourceVersionsService::GetResourceVersionInfoAsync, [entry](const Caller&) {
    return List<Ref<ResourceVersionInfo>>{ResourceVersionInfo{.ResourceUrl = entry.resourceUrl}};
  });
  services.On(IRegistrationService::CreateAccountAsync,
              [&](const Caller&, const Text& uuid, const Text& name, UserGender gender) {
                return CreateAccount(accounts, uuid, name, gender);
              });
  services.On(IRegistrationService::ExecuteInheritedPassword,
              [&](const Caller&, uint64_t code, const Text& password, const Text& uuid) {
                return MoveAccount(accounts, code, password, uuid);
              });
  services.On(IAuthenticationService::CreateAccessTokenAsync,
              [&](const Caller&, const Text& uuid, uint64_t code) {
                return Ref<SessionData>(BeginSession(accounts, gate, uuid, code));
              });
}

}
