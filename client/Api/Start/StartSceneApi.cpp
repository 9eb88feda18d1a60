#include "client/Api/Start/StartSceneApi.h"

#include "client/Api/Circles/CircleApi.h"
#include "client/Api/Start/AccountSaving.h"
#include "client/Api/Start/MenuApi.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"
#include "core/State/AccountFile.h"
#include "core/State/KeepRewards.h"
#include "core/State/NextIdentifier.h"
#include "core/Wire/ApiUtils.h"

namespace Vorn {

namespace {

// Absent when the device can't keep it, which the player is told. The server must not be asked then.
base::Text KeepIdentifier(const std::function<base::Text()>& get) {
  base::Text identifier;
  SaveAccount([&] { identifier = get(); });
  return identifier;
}

auto OpenSession(base::Text identifier) {
  return WebApi::AskForResult(VORN::IAuthenticationService::CreateAccessTokenAsync, identifier,
                              Account::Code());
}

// Why the server doesn't take the name; absent when that isn't what has happened.
base::Text NameRefusal(const std::optional<RpcStatus>& status) {
  // As gRPC numbers them. Nothing else in the call can be wrong or taken.
  constexpr int32_t InvalidArgument = 3, AlreadyExists = 6;
  bool isRefused = status && (status->Code == InvalidArgument || status->Code == AlreadyExists);
  return isRefused ? base::Text(status->Detail) : nullptr;
}

}

auto StartSceneApi::CreateAccount(base::Text name) -> engine::Routine<Creation> {
  auto identifier = KeepIdentifier(NextIdentifier::OfNewAccount);
  if (identifier.IsNull()) co_return Creation();
  // Another window of the game has made one with the identifier before this.
  if (FindAccount()) co_return Creation{.isCreated = true};
  auto created = co_await WebApi::AskForResult(VORN::IRegistrationService::CreateAccountAsync, identifier,
                                               name, VORN::UserGender::Man);
  if (auto reason = NameRefusal(created.Status); !reason.IsNull()) co_return Creation{.refusal = reason};
  if (!created.IsSuccess()) {
    created.Tell();
    co_return Creation();
  }
  Account::SetAccount(identifier, created.Response, "", "", name);
  co_return Creation{.isCreated = SaveAccount(Account::Save)};
}

Asking<void> StartSceneApi::Authenticate() {
  if (WebApi::IsAuthed()) co_return true;
  auto session = co_await OpenSession(Account::Guid());
  bool isToBeDeleted = session.Status && session.Status->Code == ApiUtils::AccountDeleteApplying;
  if (isToBeDeleted && co_await MenuApi::WithdrawMissedDeletion())
    session = co_await OpenSession(Account::Guid());
  // The player may have taken this very account back, and missed the answer.
  auto taken = session.IsRefused() ? NextIdentifier::OfMissedTakeover(Account::Code()) : nullptr;
  if (!taken.IsNull()) {
    auto moved = co_await OpenSession(taken);
    auto keep = [&] { Account::OverwriteSaveInheritedUser(taken, Account::Code(), "", "", ""); };
    if (moved.IsSuccess() && !SaveAccount(keep)) co_return false;
    // Refused, it hasn't moved. Without an answer the first refusal would send the player to delete the
    // account.
    if (!moved.IsRefused()) session = moved;
  }
  if (session.IsSuccess()) {
    WebApi::Current()->SetSession(*session.Response);
  } else {
    session.Tell();
  }
  co_return session.IsSuccess();
}

Asking<VORN::Ref<VORN::HeaderInfo>> StartSceneApi::GetHeader() { return WebApi::GetHeader(); }

Asking<Delivery::Circle::List> StartSceneApi::CircleService() {
  return CircleApi::ListCircle(VORN::CircleRelationStatus::Subscribed);
}

Asking<void> StartSceneApi::SendRegistrationToken(base::Text token) {
  co_return bool(co_await WebApi::Ask(VORN::IUserService::SetRegistrationTokenAsync, token));
}

auto StartSceneApi::Checkin() -> Asking<Rewards> {
  auto rewards = co_await WebApi::Ask(VORN::ICheckinService::CheckinAsync);
  if (rewards) KeepRewards(*rewards);
  co_return rewards;
}

Asking<void> StartSceneApi::StartDataTransfer(uint64_t code, base::Text password) {
  auto identifier = KeepIdentifier([code] { return NextIdentifier::OfTakeover(code); });
  if (identifier.IsNull()) co_return false;
  auto taken =
      co_await WebApi::Ask(VORN::IRegistrationService::ExecuteInheritedPassword, code, password, identifier);
  if (!taken) co_return false;
  co_return SaveAccount([&] { Account::OverwriteSaveInheritedUser(identifier, *taken, "", "", ""); });
}

}
