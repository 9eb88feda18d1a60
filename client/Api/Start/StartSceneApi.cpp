#include "client/Api/Start/StartSceneApi.h"

#include "client/Api/Circles/CircleApi.h"
#include "client/Api/Start/AccountSaving.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/Account.h"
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

}

engine::Routine<> StartSceneApi::CreateAccount(base::Text name, ErrorCallback errorCallback) {
  auto identifier = KeepIdentifier();
  if (identifier.IsNull()) co_return errorCallback();
  auto created = co_await WebApi::CallService(
      WebApi::Call(VORN::IRegistrationService::CreateAccountAsync, identifier, name, VORN::UserGender::Man));
  if (!created.IsSuccess()) co_return errorCallback();
  Account::SetAccount(identifier, created.Response, "", "", name);
  if (!SaveAccount(Account::Save)) errorCallback();
}

engine::Routine<> StartSceneApi::Authenticate(ErrorCallback errorCallback) {
  if (WebApi::IsAuthed()) co_return;
  auto opened = co_await WebApi::CallService(
      WebApi::Call(VORN::IAuthenticationService::CreateAccessTokenAsync, Account::Guid(), Account::Code()));
  if (!opened.IsSuccess()) co_return errorCallback();
  WebApi::Current()->SetSession(*opened.Response);
}

engine::Routine<> StartSceneApi::GetHeader(ErrorCallback errorCallback) {
  return WebApi::GetHeader(nullptr, std::move(errorCallback));
}

engine::Routine<> StartSceneApi::CircleService(ErrorCallback errorCallback) {
  return Tell(CircleApi::ListCircle(VORN::CircleRelationStatus::Subscribed), [](auto&) {},
              std::move(errorCallback));
}

engine::Routine<> StartSceneApi::SendRegistrationToken(base::Text token) {
  co_await WebApi::CallService(WebApi::Call(VORN::IUserService::SetRegistrationTokenAsync, token));
}

engine::Routine<> StartSceneApi::Checkin(Callback<Rewards> callback, ErrorCallback errorCallback) {
  auto checkedIn = co_await WebApi::CallService(WebApi::Call(VORN::ICheckinService::CheckinAsync));
  if (!checkedIn.IsSuccess()) co_return errorCallback();
  KeepRewards(checkedIn.Response);
  if (callback) callback(checkedIn.Response);
}

engine::Routine<> StartSceneApi::StartDataTransfer(uint64_t code, base::Text password,
                                                   std::function<void()> callback,
                                                   ErrorCallback errorCallback) {
  auto identifier = KeepIdentifier();
  if (identifier.IsNull()) co_return errorCallback();
  auto taken = co_await WebApi::CallService(
      WebApi::Call(VORN::IRegistrationService::ExecuteInheritedPassword, code, password, identifier));
  if (!taken.IsSuccess()) co_return errorCallback();
  bool isSaved =
      SaveAccount([&] { Account::OverwriteSaveInheritedUser(identifier, taken.Response, "", "", ""); });
  isSaved ? callback() : errorCallback();
}

}
