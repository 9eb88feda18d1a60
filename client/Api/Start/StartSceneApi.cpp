#include "client/Api/Start/StartSceneApi.h"

#include "client/Api/Circles/CircleApi.h"
#include "client/Api/Start/AccountSaving.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"
#include "core/State/AccountFile.h"
#include "core/State/KeepRewards.h"
#include "core/State/NextIdentifier.h"

namespace Vorn {

namespace {

// Absent when the device can't keep it, which the player is told. The server must not be asked then.
base::Text KeepIdentifier() {
  base::Text identifier;
  SaveAccount([&] { identifier = NextIdentifier::Get(); });
  return identifier;
}

// Why the server doesn't take the name; absent when that isn't what has happened.
base::Text NameRefusal(const base::Task<ServiceResult<uint64_t>>& call) {
  // As gRPC numbers them. Nothing else in the call can be wrong or taken.
  constexpr int32_t InvalidArgument = 3, AlreadyExists = 6;
  auto status = call.Error() ? std::nullopt : call.Result().Status;
  bool isRefused = status && (status->Code == InvalidArgument || status->Code == AlreadyExists);
  return isRefused ? base::Text(status->Detail) : nullptr;
}

}

engine::Routine<base::Text> StartSceneApi::CreateAccount(base::Text name, ErrorCallback errorCallback) {
  auto identifier = KeepIdentifier();
  if (identifier.IsNull()) {
    errorCallback();
    co_return nullptr;
  }
  // Another window of the game has made one with the identifier before this.
  if (FindAccount()) co_return nullptr;
  auto call =
      WebApi::Call(VORN::IRegistrationService::CreateAccountAsync, identifier, name, VORN::UserGender::Man);
  co_await engine::Until([call] { return call.IsDone(); });
  if (auto reason = NameRefusal(call); !reason.IsNull()) co_return reason;
  auto created = co_await WebApi::CallService(call);
  if (created.IsSuccess()) {
    Account::SetAccount(identifier, created.Response, "", "", name);
    if (SaveAccount(Account::Save)) co_return nullptr;
  }
  errorCallback();
  co_return nullptr;
}

engine::Routine<> StartSceneApi::Authenticate(ErrorCallback errorCallback) {
  if (WebApi::IsAuthed()) co_return;
  auto opened = co_await WebApi::AskInDetail(VORN::IAuthenticationService::CreateAccessTokenAsync,
                                             Account::Guid(), Account::Code());
  if (!opened.IsSuccess()) co_return errorCallback();
  WebApi::Current()->SetSession(*opened.Response);
}

engine::Routine<> StartSceneApi::GetHeader(ErrorCallback errorCallback) {
  return WebApi::GetHeader(nullptr, std::move(errorCallback));
}

engine::Routine<> StartSceneApi::CircleService(ErrorCallback errorCallback) {
  return Tell(
      CircleApi::ListCircle(VORN::CircleRelationStatus::Subscribed), [](auto&) {}, std::move(errorCallback));
}

engine::Routine<> StartSceneApi::SendRegistrationToken(base::Text token) {
  co_await WebApi::AskInDetail(VORN::IUserService::SetRegistrationTokenAsync, token);
}

engine::Routine<> StartSceneApi::Checkin(Callback<Rewards> callback, ErrorCallback errorCallback) {
  auto checkedIn = co_await WebApi::AskInDetail(VORN::ICheckinService::CheckinAsync);
  if (!checkedIn.IsSuccess()) co_return errorCallback();
  KeepRewards(checkedIn.Response);
  if (callback) callback(checkedIn.Response);
}

engine::Routine<> StartSceneApi::StartDataTransfer(uint64_t code, base::Text password,
                                                   std::function<void()> callback,
                                                   ErrorCallback errorCallback) {
  auto identifier = KeepIdentifier();
  if (identifier.IsNull()) co_return errorCallback();
  auto taken = co_await WebApi::AskInDetail(VORN::IRegistrationService::ExecuteInheritedPassword, code,
                                            password, identifier);
  if (!taken.IsSuccess()) co_return errorCallback();
  bool isSaved =
      SaveAccount([&] { Account::OverwriteSaveInheritedUser(identifier, taken.Response, "", "", ""); });
  isSaved ? callback() : errorCallback();
}

}
