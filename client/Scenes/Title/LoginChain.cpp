#include "client/Scenes/Title/LoginChain.h"

#include <charconv>

#include "base/Log.h"
#include "client/Api/Start/AccountSaving.h"
#include "client/Api/Start/MasterDataLoad.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Scenes/Title/NameInputDialogContent.h"
#include "client/Scenes/Title/Preferences.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {
constexpr const char* TryElsewhere = "\n通信環境の良い場所でやりなおしてください。";
}

void LoginChain::OnCreated() {
  masterDownloader_->OnDownloadComplete.Add([this] { isMasterThere_ = true; });
  masterDownloader_->OnError.Add([this] { hasMasterFailed_ = true; });
}

engine::Routine<bool> LoginChain::Login(base::Text resourceServer) {
  std::optional<FailedWith> reason;
  bool hasFailed = false;
  try {
    co_await Steps(resourceServer);
  } catch (const Failed&) {
    hasFailed = true;
  } catch (FailedWith& failure) {
    reason = std::move(failure);
  } catch (...) {
    base::Log::CurrentException("logging in");
    reason = {"失敗しました", "ログインに失敗しました。"};
  }
  if (reason) {
    auto isClosed = std::make_shared<bool>(false);
    DialogManager::Instance()->OpenMessage(reason->title, reason->text, [=](Dialog&) { *isClosed = true; });
    // Something graver may take the dialog's place.
    co_await engine::Until([=] { return *isClosed || !DialogManager::Instance()->IsOpen(); });
    hasFailed = true;
  }
  if (hasFailed) state_ = State::None;
  co_return !hasFailed;
}

engine::Routine<> LoginChain::Steps(base::Text resourceServer) {
  state_ = State::None;
  SaveWhatIsOwed();
  TakeOldKeys();
  bool isNewcomer = !Account::IsCreated();
  auto nickname = Account::Nickname();
  Outcome outcome;

  if (isNewcomer) {
    nickname = co_await InputName();
    state_ = State::CreateAccount;
    co_await StartSceneApi::CreateAccount(nickname, outcome);
    outcome.Check();
  }
  state_ = State::Authenticate;
  co_await StartSceneApi::Authenticate(outcome);
  outcome.Check();

  co_await MasterDataDownload(resourceServer);
  co_await ResourceListDownload();
  co_await GetUserData();

  state_ = State::GetHeader;
  co_await StartSceneApi::GetHeader(outcome);
  outcome.Check();
  state_ = State::CircleList;
  co_await StartSceneApi::CircleService(outcome);
  outcome.Check();

  co_await FillTables();
  co_await SetupPurchase();
  co_await PushNotificationRegister(isNewcomer, nickname);
  co_await ChatAccess();
  co_await CheckFinishTutorial();
  co_await engine::NextFrame();
  co_await ToHome();
}

// An account that the server knows, but this device only until it is switched off.
void LoginChain::SaveWhatIsOwed() {
  if (Account::HasUnsavedRecord() && !SaveAccount(Account::Save)) throw Failed();
}

// Earlier versions kept the account among the preferences.
void LoginChain::TakeOldKeys() {
  auto guid = Preferences::Get("guid"), code = Preferences::Get("code");
  if (guid.IsNull() || code.IsNull()) return;
  uint64_t number = 0;
  auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), number);
  bool isNumber = error == std::errc() && end == code.data() + code.size();
  if (isNumber && !SaveAccount([&] { Account::OverwriteSaveInheritedUser(guid, number, "", "", ""); })) {
    throw Failed();
  }
  Preferences::Delete("guid");
  Preferences::Delete("code");
}

engine::Routine<base::Text> LoginChain::InputName() {
  state_ = State::InputName;
  engine::Handle<NameInputDialogContent> body(Instantiate<NameInputDialogContent>("title/NameInput"));
  auto name = std::make_shared<base::Text>("");
  auto choose = [self = engine::Handle<LoginChain>(this), body, name](int32_t id) {
    if (id != 1 || !self) return;
    *name = body->Name();
    self->state_ = State::InputNameEnd;
  };
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("新規作成", {{1, "OK"}}, choose), body);
  co_await engine::Until([this] { return state_ != State::InputName; });
  co_return *name;
}

engine::Routine<> LoginChain::MasterDataDownload(base::Text resourceServer) {
  state_ = State::MasterDataDownload;
  // The file that is replaced may still be read from.
  co_await engine::Until([] { return !MasterDataLoad::IsRunning(); });
  isMasterThere_ = hasMasterFailed_ = false;
  auto address = resourceServer.Str() + "/client-master/dev/";
  // Refused while an earlier download is being cancelled.
  co_await engine::Until([&] { return masterDownloader_->StartDownload(address, false); });
  co_await engine::Until([this] { return isMasterThere_ || hasMasterFailed_; });
  if (hasMasterFailed_)
    throw FailedWith{"失敗しました", std::string("データの取得に失敗しました。") + TryElsewhere};
  // The tables are filled while the next steps wait for the server.
  MasterDataLoad::Begin(masterDownloader_->MasterDatum());
}

}
