#include "server/Accounts/Accounts.h"

#include <algorithm>
#include <charconv>

#include "base/Random.h"
#include "base/Utf.h"
#include "core/Shared/Services/UserService.h"
#include "server/Accounts/Secrets.h"
#include "server/Players/Names.h"

namespace server {

using namespace VORN;

namespace {

constexpr size_t MaxNameLength = 12;
// The text form of a device's identifier.
constexpr size_t IdentifierLength = 36;
// What the game's own dialog accepts.
constexpr size_t MinPasswordLength = 8, MaxPasswordLength = 15;

[[noreturn]] void RefusePassword() { throw Refusal(PermissionDenied, "IDまたはパスワードが違います。"); }

// The device plays on another server than before, or this one's world has begun anew.
[[noreturn]] void RefuseUnknown() {
  throw Refusal(NotFound, "アカウントが見つかりません。\n"
                          "別のサーバーで作ったアカウントなら、\nそのサーバーにつないでください。\n"
                          "ここで新しく始めるには、\nメニューの「アカウント削除」を\n選んでください。");
}

[[noreturn]] void RefuseOldDevice() {
  throw Refusal(NotFound, "アカウントは別の端末に引き継がれました。\n"
                          "ここで新しく始めるには、\nメニューの「アカウント削除」を\n選んでください。");
}

[[noreturn]] void RefuseDeleted() {
  throw Refusal(Vorn::ApiUtils::AccountDeleteApplying, "このアカウントは削除申請中です。");
}

Bytes MarkOfDevice(const Text& uuid) {
  if (uuid.size() != IdentifierLength) throw Refusal(InvalidArgument, "端末の情報が正しくありません。");
  return Bytes(MarkOfSecret(uuid));
}

// A password takes its time to keep. If the account has moved meanwhile, the old device must not get one by
// which to fetch it back.
void CheckStillOwner(const Caller& caller, const Account& account) {
  if (account.SessionMark != caller.sessionMark) Gate::RefuseEndedSession();
  // The password that the deletion has handed out stays the way back.
  if (account.IsToBeDeleted) RefuseDeleted();
}

std::string MakePassword() {
  // Without letters that look alike.
  constexpr std::string_view letters = "23456789abcdefghjkmnpqrstuvwxyz";
  uint8_t bytes[12];
  base::SecureRandom(bytes);
  std::string password;
  for (auto byte : bytes) password += letters[byte % letters.size()];
  return password;
}

}

uint64_t Accounts::Create(const Text& uuid, const Text& typedName, UserGender gender) {
  auto device = MarkOfDevice(uuid);
  auto name = CheckName(typedName, "名前", MaxNameLength);

  return database_.Change([&] {
    auto earlier = unopened_.Find(device);
    auto earlierUser = earlier ? std::optional(accounts_.Find(*earlier)->UserId) : std::nullopt;
    if (auto bearer = players_.FindByName(name); bearer && bearer != earlierUser) {
      throw Refusal(AlreadyExists, "その名前はすでに使われています。");
    }
    if (earlier) {
      players_.Rename(*earlierUser, name);
      return *earlier;
    }
    uint64_t code;
    do {
      // Ten digits: short enough to read out, too many to try.
      code = uint64_t(base::Random::Between(1'000'000'000, 10'000'000'000));
    } while (accounts_.Contains(code));
    int64_t userId = counters_.Find("user").value_or(0) + 1;
    counters_.Put("user", userId);
    accounts_.Put(code, {.UserId = userId, .DeviceMark = device});
    unopened_.Put(device, code);
    players_.Create(userId, code, name, gender);
    return code;
  });
}

void Accounts::Change(uint64_t code, const std::function<void(Account&)>& work) {
  auto [before, after] = database_.Change([&] {
    auto before = accounts_.Find(code);
    if (!before) RefuseUnknown();
    auto account = *before;
    work(account);
    accounts_.Put(code, account);
    if (!before->SessionMark.empty()) sessions_.Remove(before->SessionMark);
    if (!account.SessionMark.empty())
      sessions_.Put(account.SessionMark, {account.UserId, account.IsToBeDeleted});
    return std::pair(*before, account);
  });
  bool hasEnded = before.SessionMark != after.SessionMark || after.IsToBeDeleted;
  if (hasEnded && sessionEnded) sessionEnded(after.UserId);
}

std::optional<int64_t> Accounts::FindUserBySession(const Bytes& mark) const {
  auto session = sessions_.Find(mark);
  if (!session) return std::nullopt;
  if (session->IsToBeDeleted) RefuseDeleted();
  return session->UserId;
}

SessionData Accounts::BeginSession(const Gate& gate, const Text& uuid, uint64_t code) {
  auto device = MarkOfDevice(uuid);
  auto session = gate.Begin();
  Change(code, [&](Account& account) {
    if (account.EarlierDeviceMark == device) RefuseOldDevice();
    if (account.DeviceMark != device) RefuseUnknown();
    if (account.IsToBeDeleted) RefuseDeleted();
    account.SessionMark = session.mark;
    if (unopened_.Find(device) == code) unopened_.Remove(device);
    players_.NoteLogin(account.UserId);
  });
  return session.data;
}

Ref<UserInfo> Accounts::SetPassword(const Caller& caller, const Text& password) {
  bool isPlain = std::ranges::all_of(
      password, [](unsigned char letter) { return letter < 128 && std::isalnum(letter); });
  if (!isPlain || password.size() < MinPasswordLength || password.size() > MaxPasswordLength) {
    throw Refusal(InvalidArgument, "パスワードは8～15文字の半角英数字で入力してください。");
  }
  newPasswords_.Take(caller.userId);
  auto mark = MarkOfPassword(password);
  auto player = players_.Get(caller.userId).Info;
  Change(player->Code, [&](Account& account) {
    CheckStillOwner(caller, account);
    account.PasswordMark = mark;
  });
  return player;
}

void Accounts::Move(uint64_t code, const Text& password, const Text& uuid) {
  auto device = MarkOfDevice(uuid);
  auto found = accounts_.Find(code);
  if (!found) RefusePassword();
  if (found->DeviceMark == device) {
    if (password == uuid) return WithdrawDeletion(code);
    // It has moved there already, and the device didn't hear so. Its identifier opens the account anyway.
    if (found->PasswordMark.empty()) return;
  }
  // Trying a password takes its time, and nobody else should wait for it.
  passwordTries_.Take(found->UserId);
  if (!IsPassword(password, found->PasswordMark)) RefusePassword();
  Change(code, [&](Account& account) {
    // Each password moves the account once.
    if (account.PasswordMark != found->PasswordMark) RefusePassword();
    auto before = account.DeviceMark == device ? account.EarlierDeviceMark : account.DeviceMark;
    account = {.UserId = account.UserId, .DeviceMark = device, .EarlierDeviceMark = before};
    players_.Change(account.UserId, [](Player& player) { player.PushToken = nullptr; });
  });
}

void Accounts::WithdrawDeletion(uint64_t code) {
  Change(code, [](Account& account) {
    if (!account.IsToBeDeleted) return;
    account.IsToBeDeleted = false;
    account.PasswordMark = std::exchange(account.EarlierPasswordMark, {});
  });
}

DeleteUserResultInfo Accounts::Delete(const Caller& caller) {
  auto code = players_.Get(caller.userId).Info->Code;
  auto password = MakePassword();
  auto mark = MarkOfPassword(password);
  Change(code, [&](Account& account) {
    CheckStillOwner(caller, account);
    account.IsToBeDeleted = true;
    account.EarlierPasswordMark = std::exchange(account.PasswordMark, mark);
  });
  return {code, password};
}

bool IsOlderVersion(std::string_view version, std::string_view than) {
  auto next = [](std::string_view& text) {
    // Digits up to the next point.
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

void RegisterAccounts(Services& services, Accounts& accounts, const Gate& gate, EntryInfo entry) {
  services.On(IRequirementVersionService::GetRequirementVersionAsync,
              [entry](const Caller& caller) -> Ref<RequirementVersionInfo> {
                return RequirementVersionInfo{
                    .RequirementVersion = entry.requiredVersion,
                    .NeedUpdate = IsOlderVersion(caller.applicationVersion, entry.requiredVersion),
                    .ApiServer = entry.apiServer,
                    .ResourceServer = entry.resourceServer};
              });
  services.On(IResourceVersionsService::GetResourceVersionInfoAsync, [entry](const Caller&) {
    return List<Ref<ResourceVersionInfo>>{ResourceVersionInfo{.ResourceUrl = entry.resourceUrl}};
  });

  services.On(IRegistrationService::CreateAccountAsync,
              [&](const Caller&, const Text& uuid, const Text& name, UserGender gender) {
                return accounts.Create(uuid, name, gender);
              });
  services.On(IRegistrationService::ExecuteInheritedPassword,
              [&](const Caller&, uint64_t code, const Text& password, const Text& uuid) {
                accounts.Move(code, password, uuid);
                return code;
              });
  services.On(IAuthenticationService::CreateAccessTokenAsync,
              [&](const Caller&, const Text& uuid, uint64_t code) -> Ref<SessionData> {
                return accounts.BeginSession(gate, uuid, code);
              });

  services.On(IUserService::CreateInheritedPassword, [&](const Caller& caller, const Text& password) {
    return accounts.SetPassword(caller, password);
  });
  services.On(IUserService::DeleteUserAsync,
              [&](const Caller& caller) -> Ref<DeleteUserResultInfo> { return accounts.Delete(caller); });
}

}
