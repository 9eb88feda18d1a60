/*
 * Logs in with the device's existing account, so that a scene can be run without passing through
 * the title. はじめるよー creates an object for the login, StartLogin makes sure that there is a WebApi,
 * and Login runs Steps and then the callback. The order in Steps matters: the session comes first,
 * and the tables are awaited last, since they fill on a worker meanwhile.
 */
#include "client/Api/Start/TestStarter.h"

#include "base/Log.h"
#include "client/Api/Cards/DeckApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Api/Start/ChatAccess.h"
#include "client/Api/Start/StartSceneApi.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/Account.h"
#include "core/Tools/Settings.h"

namespace Vorn {

void TestStarter::はじめるよー(std::function<void()> callback) {
  auto& object = engine::Object::Create("TestStarter");
  // The login runs as a routine of this object, and has to survive a change of scene.
  object.KeepOverScenes();
  _loginObject = object.Add<LoginObject>();
  _loginObject->StartLogin(std::move(callback));
}

void TestStarter::LoginObject::StartLogin(std::function<void()> callback) {
  // An existing connection is kept, and the developer settings are then not consulted for the API
  // server.
  if (!WebApi::Current()) WebApi::Create(Settings::Of<DeveloperSettings>().ApiServer());
  Start(Login(std::move(callback)));
}

engine::Routine<> TestStarter::LoginObject::Login(std::function<void()> callback) {
  if (!Account::IsCreated()) co_return base::Log::Error("ごめん、アカウント作ってからしか動かない...");
  // Carried out of the handler because C++ allows no co_await inside a catch block, and showing
  // the failure has to be awaited.
  std::optional<LoginFailure> failure;
  try {
    co_await Steps();
  } catch (...) {
    failure = LoginFailure::Current();
  }
  // The callback isn't called after a failure; the routine ends once the dialog has closed.
  if (failure) co_return co_await LoginFailure::Show(*failure);
  callback();
}

engine::Routine<> TestStarter::LoginObject::Steps() {
  if (!co_await StartSceneApi::Authenticate()) WebApiFailed();

  auto resourceServer = Settings::Of<DeveloperSettings>().ResourceServer();
  co_await gameData_.MasterData(resourceServer);
  // Only the title asks the server for this address.
  if (DownloadResourceManager::DownloadUrl().empty())
    DownloadResourceManager::SetResourceVersion(resourceServer);
  co_await GameDataDownload::ResourceList();

  if (!co_await DeckApi::GetCardInfo()) WebApiFailed();
  if (!co_await DeckApi::GetDeckInfo()) WebApiFailed();
  if (!co_await StartSceneApi::Checkin()) WebApiFailed();
  if (!co_await StartSceneApi::GetHeader()) WebApiFailed();
  if (!co_await StartSceneApi::CircleService()) WebApiFailed();

  RaidManager::CreateHubOwners();
  if (ChatAccess::IsNeeded()) {
    if (!co_await StartSceneApi::GetHeader()) WebApiFailed();
    // Connect reads the player's ID from this header, so without one the chat is left out.
    if (Account::headerInfo) co_await ChatAccess::Connect();
  }
  // Throws when the tables couldn't be filled, which keeps the callback from running without them.
  co_await GameDataDownload::WaitForTables();
}

void TestStarter::LoginObject::WebApiFailed() {
  if (auto dialogs = DialogManager::Instance()) dialogs->OpenMessage("情報", "通信に失敗しました");
}

}
