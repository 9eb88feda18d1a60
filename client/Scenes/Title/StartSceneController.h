#pragma once

// The title. It first finds out where to play: the entry server names the game's server and the address of
// everything that is downloaded, unless this version of the game is too old. A tap then logs in. A tap after
// a failed check, or after logins that keep failing, checks again first. So does one after the account was
// changed in the menu: what was connected before belonged to another player.

#include "client/Frame/SceneBase.h"
#include "client/Scenes/Title/LoadingGauge.h"
#include "client/Scenes/Title/LoginChain.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Wire/Destination.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Dropdown.h"
#include "engine/Controls/InputField.h"
#include "engine/Ui/CanvasGroup.h"

namespace Vorn {

class StartSceneController : public SceneBase {
public:
  // Doesn't answer while the login runs.
  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<LoadingGauge> loadingGauge;
  engine::Handle<engine::Label> userID, appVersion;
  engine::Handle<engine::CanvasGroup> tapToStart;
  engine::Handle<engine::Button> startButton;
  engine::Handle<engine::Object> menuButton;
  // The choice of a server, seen with --debug. It is kept and checks again, but the entry server still
  // decides.
  engine::Handle<engine::Object> serverSelect;
  engine::Handle<engine::InputField> hostName;
  engine::Handle<engine::Dropdown> serverDropDown;
  engine::Handle<LoginChain> loginChain;
  FIELDS(canvasGroup, loadingGauge, userID, appVersion, tapToStart, startButton, menuButton, serverSelect,
         hostName, serverDropDown, loginChain)

  void StartLogin();
  // Whether the server to play on can be called; checks again where that is in doubt, and tells why not.
  engine::Routine<bool> CheckDestination();
  // The device plays with another account from now on, or with none.
  void OnAccountChanged();

  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnStartComplete() override;
  void OnFrame() override;

private:
  void ListServers();
  void ShowHostName(int server);
  engine::Routine<> PlayTitleVoice();
  void ShowUserId();
  // The destination check.
  engine::Routine<> 宛先ﾁｪｯｸ();
  engine::Routine<bool> FindServers();
  engine::Routine<> Login();
  void LoginStateReset();
  // In place of the prompt and the menu.
  void ShowGauge(bool isShown);
  void ShowNeedUpdateDialog();
  static void GoToStore();

  VORN::Ref<VORN::RequirementVersionInfo> requirementVersionInfo_;
  engine::Started<> checking_;
  // The channel leads to the server to play on.
  bool isChecked_ = false;
  // Since the last check.
  int failedLogins_ = 0;
};

}
