#include "client/Scenes/Title/StartSceneController.h"

#include "base/Log.h"
#include "base/ParseNumber.h"
#include "base/Random.h"
#include "client/Api/Start/ForgetPlayer.h"
#include "client/Common/Account/SiteSettings.h"
#include "client/Common/Debug/DebugPanel.h"
#include "client/Common/Platform/PushMessagingManager.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Title/Preferences.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Overlays/ToasterManager.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"
#include "core/Tools/Settings.h"
#include "core/Wire/MessageCipher.h"
#include "core/Wire/RequestHeaders.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/Device.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

namespace {

struct ServerInfo {
  int32_t Id;
  const char* Label;
};
// Stored by its place; the last one is a host that the developer types.
constexpr ServerInfo serverInfo[] = {{1, "dev01"}, {2, "dev02"}, {3, "stg"}, {4, "review"}, {-1, "指定する"}};

constexpr const char *ChoiceKey = "ServerDropdownValue", *HostKey = "HostName";
// The prompt fades for so long, and comes back as slowly.
constexpr float BlinkTime = 2.5f;
// What fails so often may lie in what the server has said before: a session that opens nothing, an address at
// which nothing is published. No further tap would get past that, so the next one asks for both anew.
constexpr int MostFailedLogins = 2;

// Only an edited vorn.ini makes this fail, so the player can mend it.
Destination FindEntry() {
  try {
    MessageCipher::Encipher(MessageCipherInterceptor::PreLoginPair(), "");
  } catch (const CipherError&) {
    throw LoginFailure{"設定エラー", "vorn.ini の PreLoginKey は64桁、\n"
                                     "PreLoginIv は32桁の16進数で書いてください。"};
  }
  try {
    return Destination::Entry();
  } catch (const std::exception& error) {
    base::Log::Error(error.what());
    throw LoginFailure{"設定エラー", fmt::format("vorn.ini の RootCertificates を確認してください。\n{}",
                                                 engine::Literal(error.what()))};
  }
}

// It may have to be downloaded first, which the screen must not wait for.
base::Task<bool> CanLoadVoice(int64_t character, const std::string& voice) {
  return base::Run([path = fmt::format("Sound/Voice/{}/{}", character, voice)] {
    try {
      return ResourcesLoader::LoadStream(path, true) != nullptr;
    } catch (...) {
      base::Log::CurrentException("opening a voice");
      return false;
    }
  });
}

}

void StartSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  PlayBgm(SoundId::Start);
  engine::FadeTo(*tapToStart, 0, BlinkTime).SetLoops(engine::Endless, engine::Repeat::BackAndForth);
  // Only developers choose a server.
  serverSelect->SetActive(engine::Loop::FindFirst<DebugPanel>() != nullptr);
  ListServers();
}

void StartSceneController::ListServers() {
  std::vector<base::Text> labels;
  for (auto& server : serverInfo) labels.push_back(server.Label);
  serverDropDown->SetOptions(std::move(labels));
  auto choice = base::ParseNumber<int>(Preferences::Get(ChoiceKey)).value_or(0);
  serverDropDown->SetSilently(std::clamp(choice, 0, int(std::size(serverInfo)) - 1));
  ShowHostName(serverDropDown->Value());

  serverDropDown->changed.Add(Life(), [this](int server) {
    ShowHostName(server);
    Preferences::Set(ChoiceKey, std::to_string(server));
    checking_.Stop();
    checking_ = Start(宛先ﾁｪｯｸ());
  });
  hostName->changed.Add(Life(), [](auto& host) { Preferences::Set(HostKey, host); });
}

void StartSceneController::ShowHostName(int server) {
  bool isTyped = serverInfo[server].Id == -1;
  hostName->Owner().SetActive(isTyped);
  if (auto host = Preferences::Get(HostKey); isTyped && !host.empty()) hostName->SetSilently(host);
}

void StartSceneController::OnStart() {
  PushMessagingManager::Initialize();
  std::vector<std::string> effects;
  for (auto id : {SoundId::SE_TapToStart, SoundId::SE_Click, SoundId::SE_ClickButtonPositive,
                  SoundId::SE_ClickButtonNegative}) {
    effects.push_back(SoundUtility::FindNameWithExtensionById(id));
  }
  SoundManager::Instance().LoadSE(effects);
  Start(PlayTitleVoice());
  FrameHooks::Get().Communication.InactiveCanvas();
  if (auto tutorial = TutorialManager::Instance()) tutorial->ResetTutorialTarget();
  startButton->clicked.Clear();
  startButton->clicked.Add(Life(), [this] { StartLogin(); });
}

engine::Routine<> StartSceneController::PlayTitleVoice() {
  auto voice = SoundUtility::GetNameWithExtension("voice01");
  int64_t character = NamedRows::Greeter;
  if (auto& ids = SaveDataUtility::GetVoiceIdList(); !ids.empty()) {
    auto drawn = ids[std::size_t(base::Random::Between(0, ids.size()))];
    if (co_await CanLoadVoice(drawn, voice)) character = drawn;
  }
  SoundManager::Instance().LoadVoice(character, voice);
  SoundManager::Instance().PlayVoice(character, voice, 1, 0, false);
}

void StartSceneController::OnStartComplete() {
  SetClickPlaySeEvent({"Start"});
  checking_ = Start(宛先ﾁｪｯｸ());
  appVersion->SetText("Version " + DeviceInfo::This().ApplicationVersion);
  ShowUserId();
}

void StartSceneController::ShowUserId() { userID->SetText(fmt::format("ID {}", Account::Code())); }

engine::Routine<> StartSceneController::宛先ﾁｪｯｸ() {
  isChecked_ = false;
  failedLogins_ = 0;
  requirementVersionInfo_ = nullptr;
  std::optional<LoginFailure> untold;
  try {
    Loading busy;
    isChecked_ = co_await FindServers();
  } catch (...) {
    untold = LoginFailure::Current();
  }
  if (untold) co_await LoginFailure::Show(*untold);
  if (requirementVersionInfo_ && requirementVersionInfo_->NeedUpdate) ShowNeedUpdateDialog();
}

engine::Routine<bool> StartSceneController::CheckDestination() {
  // A line that broke tries again only after a while; a new one does at once.
  bool isBroken = !WebApi::Current() || WebApi::Current()->State() == ChannelState::TransientFailure;
  if (!checking_.IsRunning() && (!isChecked_ || isBroken)) checking_ = Start(宛先ﾁｪｯｸ());
  co_await engine::Until([this] { return !checking_.IsRunning(); });
  co_return isChecked_;
}

engine::Routine<bool> StartSceneController::FindServers() {
  if (WebApi::Current()) co_await WebApi::ShutdownChannel();
  auto entry = FindEntry();
  WebApi::Create(entry);
  requirementVersionInfo_ =
      co_await WebApi::Ask(VORN::IRequirementVersionService::GetRequirementVersionAsync);
  if (!requirementVersionInfo_ || requirementVersionInfo_->NeedUpdate) co_return false;

  co_await WebApi::ShutdownChannel();
  WebApi::Create(entry.At(requirementVersionInfo_->ApiServer.Str()));
  auto versions = co_await WebApi::Ask(VORN::IResourceVersionsService::GetResourceVersionInfoAsync);
  if (!versions) co_return false;
  if (!versions->empty() && versions->front()) {
    DownloadResourceManager::SetResourceVersion(versions->front()->ResourceUrl.Str());
  }
  ReconnectHubManager::Instance().Reset();
  co_return true;
}

void StartSceneController::ShowNeedUpdateDialog() {
  // Whichever way the dialog ends, there is nothing else to do here.
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("アップデート確認", {{1, "OK"}}, nullptr, [](Dialog&) { GoToStore(); }),
      SimpleTextDialogContent::Create("新しいバージョンが公開されています"));
}

void StartSceneController::GoToStore() {
  engine::Device::OpenAddress(Settings::Of<SiteSettings>().Store.Str());
}

void StartSceneController::StartLogin() {
  if (checking_.IsRunning() || !canvasGroup->interactable) return;
  canvasGroup->interactable = false;
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_TapToStart);
  Start(Login());
}

engine::Routine<> StartSceneController::Login() {
  if (co_await CheckDestination()) {
    auto& toast = ToasterItem::Create();
    toast.SetText("ログイン開始");
    ToasterManager::Instance()->AddToaster(toast, false);
    ShowGauge(true);
    if (co_await loginChain->Login(requirementVersionInfo_->ResourceServer)) co_return;
    if (++failedLogins_ >= MostFailedLogins) isChecked_ = false;
  }
  LoginStateReset();
}

void StartSceneController::LoginStateReset() {
  LoadingManager::CloseLoading();
  canvasGroup->interactable = true;
  ShowGauge(false);
  // The login may have made an account before it failed.
  ShowUserId();
}

void StartSceneController::ShowGauge(bool isShown) {
  loadingGauge->Owner().SetActive(isShown);
  tapToStart->Owner().SetActive(!isShown);
  menuButton->SetActive(!isShown);
}

void StartSceneController::OnFrame() {
  loadingGauge->SetFill(float(int32_t(loginChain->Now())) / float(LoginChain::StateCount));
}

void StartSceneController::OnAccountChanged() {
  isChecked_ = false;
  ForgetPlayer();
  Preferences::Delete("guid");
  Preferences::Delete("code");
  ShowUserId();
}

}
